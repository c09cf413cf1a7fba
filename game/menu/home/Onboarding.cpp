#include "game/menu/home/Onboarding.h"

#include "engine/device/Preferences.h"
#include "game/foundation/texts/Loc.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/Grow.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<Onboarding> kOnboarding;

constexpr const char* kUnlock = "modesButtonUnlock";
constexpr int kOwed = 1, kDone = 2;

constexpr float kFontSize = 46;
constexpr int kRaised = 43;  // between the shade and the bubble
constexpr float kBetweenLocks = 0.09f, kBeforeBadge = 0.5f;
constexpr Growth kFadesIn{.alpha = {0, 1}}, kFadesOut{.alpha = {1, 0}};
constexpr Growth kBadgeGrows{.scale = {0, 1.2f}, .seconds = 1 / 3.0f},
    kBadgeSettles{.scale = {1.2f, 1}, .seconds = 1 / 6.0f};

}  // namespace

void Onboarding::Describe(Type<Onboarding>& type) {
    type.Fields<&Onboarding::tiles, &Onboarding::bubble, &Onboarding::shade, &Onboarding::confetti>();
}

void Onboarding::Request(World& world) { world.Use<Preferences>().SetInt(kUnlock, kOwed); }

void Onboarding::StartIfRequested(Object& home) {
    auto& preferences = home.GetWorld().Use<Preferences>();
    if (preferences.GetInt(kUnlock) != kOwed) return;
    preferences.SetInt(kUnlock, kDone);
    home.GetWorld().Spawn("menu/home/onboarding", &home);
}

Object* Onboarding::Tile(std::string_view name) const { return GetObject().Parent()->FindDeep(name); }

void Onboarding::OnStart() {
    for (const std::string& tile : tiles)
        locks.push_back(GetWorld().Spawn("menu/home/lock", Tile(tile))->Get<Animator>());
    badge = Tile("achievements")->Find("Badge")->Get<Effects>();
    badge->SetEnabled(false);
    badge->GetObject().SetLocalScale(Vec3(0));
    StartRoutine(Welcome());
}

Routine Onboarding::Welcome() {
    const MenuGuard guard(*MainMenu::Instance(), LoadingType::None);
    const auto* home = GetObject().GetInParents<MenuScreen>();
    co_await Until([home] { return !home->IsAnimating(); });
    co_await Grow(shade, kFadesIn);
    co_await Say("menu_tutorial_0");
    co_await Grow(shade, kFadesOut);
    co_await OpenLocks();
    co_await Grow(shade, kFadesIn);
    co_await Say("onboarding_career", Tile("career"));
    co_await Say("menu_tutorial_2");
    co_await Grow(shade, kFadesOut);
    co_await PopBadge();
    GetObject().Destroy();
}

/// Shows a text until the player taps. Meanwhile `tile`, if any, is raised above the shade.
Routine Onboarding::Say(std::string_view text, Ref<Object> tile) {
    Canvas* raised = tile ? &tile->Add<Canvas>() : nullptr;
    if (raised) {
        raised->hasOwnOrder = true;
        raised->sortingOrder = kRaised;
        raised->catchesPointer = false;
    }
    const Vec2 at = tile ? bubble->PointAt(*tile) - Vec2(tile->GetRect()->Size().x / 2, 0) : Vec2(0);
    bubble->SetFontSize(kFontSize);
    bubble->Setup(Loc::Get(text), at, tile ? PratciseBubbleDirection::RightBottom : PratciseBubbleDirection::Center);
    bubble->Show();
    isTapped = false;
    co_await Grow(&bubble->GetObject(), kBubbleComes);
    co_await Until([this] { return isTapped; });
    AudioManager::Click();
    co_await Grow(&bubble->GetObject(), kFadesOut);
    bubble->Hide();
    if (raised) tile->Remove(*raised);
}

Routine Onboarding::OpenLocks() {
    confetti->SetActive(true);
    for (const Ref<Animator>& lock : locks) {
        lock->SetTrigger("open");
        AudioManager::Play(SoundType::CareerOpenNode);
        co_await Seconds(kBetweenLocks);
    }
    co_await Until([this] { return locks.back()->IsIn("gone"); });
    for (const Ref<Animator>& lock : locks) lock->GetObject().Destroy();
}

Routine Onboarding::PopBadge() {
    if (badge->GetObject().IsActive()) {
        co_await Seconds(kBeforeBadge);
        co_await Grow(&badge->GetObject(), kBadgeGrows);
        co_await Grow(&badge->GetObject(), kBadgeSettles);
    }
    badge->SetEnabled(true);
}

}  // namespace Corvane::KeldarFootball
