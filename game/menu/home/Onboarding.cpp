#include "game/menu/home/Onboarding.h"

#include "engine/device/Preferences.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/ScaleFadeAnimation.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Onboarding> kOnboarding;

constexpr const char* kRequestKey = "modesButtonUnlock";
constexpr int kRequested = 1, kDone = 2;

constexpr float kFontSize = 46;
constexpr int kRaisedOrder = 43;  // canvas order between the shade and the bubble
constexpr float kLockInterval = 0.09f, kBadgeDelay = 0.5f;
constexpr ScaleFadeAnimation kFadeIn{.alphaRange = {0, 1}}, kFadeOut{.alphaRange = {1, 0}};
constexpr ScaleFadeAnimation kBadgeGrowth{.scaleRange = {0, 1.2f}, .duration = 1 / 3.0f},
    kBadgeShrinkage{.scaleRange = {1.2f, 1}, .duration = 1 / 6.0f};

}  // namespace

void Onboarding::Describe(Type<Onboarding>& type) {
    type.Fields<&Onboarding::tileNames, &Onboarding::bubble, &Onboarding::shade, &Onboarding::confetti>();
}

void Onboarding::Request(World& world) { world.GetService<Preferences>().SetInt(kRequestKey, kRequested); }

void Onboarding::StartIfRequested(Object& homeScreen) {
    auto& preferences = homeScreen.GetWorld().GetService<Preferences>();
    if (preferences.GetInt(kRequestKey) != kRequested) return;
    preferences.SetInt(kRequestKey, kDone);
    homeScreen.GetWorld().Spawn("menu/home/onboarding", &homeScreen);
}

Object* Onboarding::FindTile(std::string_view name) const { return GetObject().Parent()->FindDescendant(name); }

void Onboarding::OnStart() {
    for (const std::string& tile : tileNames)
        lockAnimators.push_back(GetWorld().Spawn("menu/home/lock", FindTile(tile))->Get<Animator>());
    badgeEffects = FindTile("achievements")->Find("Badge")->Get<Effects>();
    badgeEffects->SetEnabled(false);
    badgeEffects->GetObject().SetLocalScale(Vec3(0));
    StartRoutine(RunTour());
}

Routine Onboarding::RunTour() {
    const MenuGuard guard(*MainMenu::Instance(), LoadingType::None);
    const auto* home = GetObject().GetInParents<MenuScreen>();
    co_await Until([home] { return !home->IsAnimating(); });
    co_await PlayScaleFadeAnimation(shade, kFadeIn);
    co_await ShowMessage("menu_tutorial_0");
    co_await PlayScaleFadeAnimation(shade, kFadeOut);
    co_await UnlockTiles();
    co_await PlayScaleFadeAnimation(shade, kFadeIn);
    co_await ShowMessage("onboarding_career", FindTile("career"));
    co_await ShowMessage("menu_tutorial_2");
    co_await PlayScaleFadeAnimation(shade, kFadeOut);
    co_await AnimateBadge();
    GetObject().Destroy();
}

/// Shows a message until the player taps. If `highlightedTile` isn't nullptr, this tile is shown in front of the
/// darkened screen.
Routine Onboarding::ShowMessage(std::string_view textKey, Ref<Object> highlightedTile) {
    Canvas* raisedCanvas = highlightedTile ? &highlightedTile->Add<Canvas>() : nullptr;
    if (raisedCanvas) {
        raisedCanvas->overridesSortingOrder = true;
        raisedCanvas->sortingOrder = kRaisedOrder;
        raisedCanvas->receivesPointerEvents = false;
    }
    const Vec2 position = highlightedTile ? bubble->PositionForTarget(*highlightedTile) -
                                                Vec2(highlightedTile->GetLayoutRect()->Size().x / 2, 0)
                                          : Vec2(0);
    bubble->SetFontSize(kFontSize);
    bubble->Setup(Loc::Get(textKey), position,
                  highlightedTile ? PratciseBubbleDirection::RightBottom : PratciseBubbleDirection::Center);
    bubble->Show();
    isTapped = false;
    co_await PlayScaleFadeAnimation(&bubble->GetObject(), kBubbleFadeIn);
    co_await Until([this] { return isTapped; });
    AudioManager::PlayClickSound();
    co_await PlayScaleFadeAnimation(&bubble->GetObject(), kFadeOut);
    bubble->Hide();
    if (raisedCanvas) highlightedTile->Remove(*raisedCanvas);
}

Routine Onboarding::UnlockTiles() {
    confetti->SetActive(true);
    for (const Ref<Animator>& lock : lockAnimators) {
        lock->SetTrigger("open");
        AudioManager::Play(SoundType::CareerOpenNode);
        co_await Seconds(kLockInterval);
    }
    co_await Until([this] { return lockAnimators.back()->IsInState("gone"); });
    for (const Ref<Animator>& lock : lockAnimators) lock->GetObject().Destroy();
}

Routine Onboarding::AnimateBadge() {
    if (badgeEffects->GetObject().IsActive()) {
        co_await Seconds(kBadgeDelay);
        co_await PlayScaleFadeAnimation(&badgeEffects->GetObject(), kBadgeGrowth);
        co_await PlayScaleFadeAnimation(&badgeEffects->GetObject(), kBadgeShrinkage);
    }
    badgeEffects->SetEnabled(true);
}

}  // namespace Corvane::KeldarFootball
