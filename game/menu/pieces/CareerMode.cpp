#include "game/menu/pieces/CareerMode.h"

#include "engine/device/Preferences.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<CareerMode> kCareerMode;
constexpr float kPressesPerSecond = 10, kPressedScale = 0.95f;
constexpr float kLockedAlpha = 0.5f;
constexpr float kFirstShine = 0.5f;           // after the unlock animation
constexpr Vec2 kShown{3, 6}, kBetween{4, 6};  // shortest and longest, in seconds
}  // namespace

void CareerMode::Describe(Type<CareerMode>& type) {
    type.Fields<&CareerMode::title>();
    type.Field("bottomText", &CareerMode::bottomText).Optional();
    type.Field("picture", &CareerMode::picture).Optional();
    type.Field("lock", &CareerMode::lock).Optional();
    type.Field("mark", &CareerMode::exclamationMark).Optional();
    type.Field("arrow", &CareerMode::arrow).Optional();
    type.Action("UnlockEvent", &CareerMode::UnlockEvent);
    type.Action("UnlockEndEvent", &CareerMode::UnlockEndEvent);
    type.Action("BottomTextEvent", &CareerMode::BottomTextEvent);
}

void CareerMode::OnCreate() { animator = GetObject().Get<Animator>(); }
void CareerMode::OnEnable() {
    Loc::LanguageChanged.Subscribe<&CareerMode::OnLanguageChanged>(this);
    if (mode) OnLanguageChanged();
}
void CareerMode::OnDisable() { Loc::LanguageChanged.Unsubscribe<&CareerMode::OnLanguageChanged>(this); }

void CareerMode::SetMode(CareerModeList& owner, MenuMode& leadsTo) {
    list = &owner;
    mode = &leadsTo;
}

void CareerMode::Trigger(std::string_view name) {
    if (animator) animator->SetTrigger(name);
}

// ---- Content ----

bool CareerMode::IsNew(const MenuMode& opened) {
    return !opened.unlock.empty() && World::Get().Use<Preferences>().GetInt(opened.unlock) == 1;
}

/// Updates the tile. A newly unlocked mode looks locked until its animation.
void CareerMode::Setup() {
    SetState(!IsNew());
    UpdateNotify();
}

void CareerMode::SetBottomText(std::string text) {
    constexpr float kFoot = 22, kAboveLine = 72;
    Rect& rect = *title->GetObject().GetRect();
    rect.SetPosition({rect.Position().x, text.empty() ? kFoot : kAboveLine});
    bottomText->SetContent(std::move(text));
}

void CareerMode::SetState(bool active) {
    title->color = title->color.WithAlpha(active ? 1 : kLockedAlpha);
    if (picture) picture->gray = active ? 0 : 1;
    if (lock) lock->SetActive(!active);
}

void CareerMode::UpdateNotify() {
    if (exclamationMark) exclamationMark->SetActive(!IsNew() && mode->NewItemCount() > 0);
}

void CareerMode::Show() {
    heldDown = false;
    scaleProgress = 1;
    isShown = true;
    shineTimer = GetWorld().visualRandom.Range(kShown.x, kShown.y);
    GetObject().SetLocalScale(Vec3(1));
}
void CareerMode::Hide() {
    Show();
    isShown = false;
}

void CareerMode::UnlockEvent() {
    if (!mode->unlock.empty()) GetWorld().Use<Preferences>().SetInt(mode->unlock, 0);
    Setup();
}

void CareerMode::UnlockEndEvent() {
    SetWantsAttention(true);
    shineTimer = kFirstShine;
    list->SetBlockInput(false);
    UpdateNotify();
}

void CareerMode::SetWantsAttention(bool value) {
    shineEffect = value;
    if (arrow) arrow->SetActive(value);
}

void CareerMode::Shine(float dt) {
    if (!shineEffect || (shineTimer -= dt) > 0) return;
    shineTimer = GetWorld().visualRandom.Range(kBetween.x, kBetween.y);
    ShineAnimation();
}

// ---- Input ----

void CareerMode::OnPointerClick(const PointerEvent&) {
    if (list && !list->BlockInput()) list->GameModeClicked(*this);
}

void CareerMode::OnPointerDown(const PointerEvent&) { heldDown = list && !list->BlockInput(); }

void CareerMode::Update() {
    if (!isShown) return;
    const float passed = GetWorld().clock.RealDelta();
    Press(passed);
    Shine(passed);
}

void CareerMode::Press(float dt) {
    const float wished = heldDown ? 0.0f : 1.0f;
    if (scaleProgress == wished) return;
    scaleProgress = Clamp01(scaleProgress + (heldDown ? -dt : dt) * kPressesPerSecond);
    const float scale = Lerp(kPressedScale, 1, scaleProgress);
    GetObject().SetLocalScale({scale, scale, 1});
}

}  // namespace Corvane::KeldarFootball
