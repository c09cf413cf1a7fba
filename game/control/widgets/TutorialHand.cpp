#include "game/control/widgets/TutorialHand.h"

#include "engine/device/Input.h"
#include "engine/ui/Pointer.h"
#include "game/foundation/windows/ShiftWithEdges.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<TutorialHand> kTutorialHand;
constexpr float kPress = 0.4f;         // seconds to press the finger down, and to lift it again
constexpr float kPressedScale = 0.8f;  // scale of the hand while it is pressed down

/// The elapsed fraction of a time span, from 0 to 1.
float Progress(float time, float begin, float seconds) { return Clamp01((time - begin) / seconds); }

}  // namespace

void TutorialHand::Describe(Type<TutorialHand>& type) {
    type.Field("canvas", &TutorialHand::mainCanvas);
    type.Field("hand", &TutorialHand::handImg);
    type.Fields<&TutorialHand::particles, &TutorialHand::trail, &TutorialHand::trailColor>();
}

void TutorialHand::OnCreate() { DisableHand(); }

void TutorialHand::Setup(const HandGesture& newGesture) {
    gesture = newGesture;
    time = 0;
    isPaused = false;
    fade = {};
    if (gesture.state == HandState::Tap || gesture.state == HandState::TapAndHold) AlphaLerp(0, 1);
    particles->Clear();
    trail->points.clear();
    UpdateVisibility();
    if (!IsActive()) return;
    mainCanvas->FitToView();
    UpdatePositions();
    ApplyPose({.alpha = 0});
}

void TutorialHand::UpdatePositions() {
    canvasSize = mainCanvas->GetObject().GetLayoutRect()->Size();
    startPosition = ToCanvasPosition(gesture.from);
    endPosition = ToCanvasPosition(gesture.to);
}

void TutorialHand::SetPaused(bool paused) {
    isPaused = paused;
    if (isPaused) particles->Clear();
    UpdateVisibility();
}

void TutorialHand::UpdateVisibility() const {
    const bool isShown = IsActive() && !isPaused;
    mainCanvas->SetEnabled(isShown);
    handImg->SetEnabled(isShown);
}

/// Converts a gesture's point to layout units, relative to the centre of the screen.
Vec2 TutorialHand::ToCanvasPosition(Vec3 point) const {
    const Camera* camera = Camera::Main(GetWorld());
    if (!gesture.isWorldPos || !camera) return Vec2(point);
    return (Vec2(camera->WorldToViewport(point)) - 0.5f) * mainCanvas->GetObject().GetLayoutRect()->Size();
}

// ---- Gestures ----

void TutorialHand::LateUpdate() {
    constexpr float kHoldTime = 3, kRestTime = 0.5f, kFadeSpeed = 4;
    if (!IsActive() || isPaused) return;
    if (const Vec2 currentSize = mainCanvas->GetObject().GetLayoutRect()->Size(); currentSize != canvasSize) {
        const Vec3 shift(gesture.isWorldPos ? Vec2(0) : ShiftWithEdges(gesture.from, canvasSize, currentSize), 0);
        gesture.from += shift;
        gesture.to += shift;
        UpdatePositions();
    }
    const float seconds = GetWorld().clock.RealDeltaTime();
    time += seconds;
    fade.progress = Clamp01(fade.progress + seconds * kFadeSpeed);
    switch (gesture.state) {
        case HandState::Tap:
            return ApplyPose(TapPose(0, 0));
        case HandState::TapAndHold:
            return ApplyPose(TapPose(kHoldTime, kRestTime));
        default:
            ApplyPose(SwipePose());
    }
}

TutorialHand::Pose TutorialHand::TapPose(float holdTime, float restTime) {
    const float releaseTime = kPress + holdTime;
    if (time >= releaseTime + kPress + restTime) time -= releaseTime + kPress + restTime;
    const bool isTapMoment = time >= kPress && time - GetWorld().clock.RealDeltaTime() < kPress;
    if (isTapMoment) particles->Play();
    return {.pressAmount = Progress(time, 0, kPress) - Progress(time, releaseTime, kPress)};
}

/// True if the player is touching the pitch, not a control.
bool TutorialHand::IsPitchTouched() const {
    const auto isOnGrass = [this](const Touch& touch) {
        return !GetWorld().GetService<PointerInput>().DidTouchBeginOverUi(touch.fingerId);
    };
    return std::ranges::any_of(GetWorld().GetService<Input>().Touches(), isOnGrass);
}

/// The current pose of the hand in a swipe: it presses down, accelerates, lifts and rests. While the player is touching
/// the pitch, the hand is hidden and the animation restarts.
TutorialHand::Pose TutorialHand::SwipePose() {
    constexpr float kLiftTime = 0.1f, kTrailFadeIn = 0.05f, kTrailFadeOut = 0.17f, kRestTime = 1.5f;
    const float swipeTime = 1 / (3 * gesture.speed), endTime = kPress + swipeTime;
    if (time >= endTime + kTrailFadeOut + kRestTime) time = 0;
    if (IsPitchTouched()) time = -kRestTime;
    const float pressed = Progress(time, 0, kPress) - Progress(time, endTime, kLiftTime),
                progress = Progress(time, kPress, swipeTime);
    return {.pressAmount = pressed,
            .swipeProgress = progress * progress,
            .alpha = pressed,
            .trailAlpha = Progress(time, kPress, kTrailFadeIn) - Progress(time, endTime, kTrailFadeOut)};
}

// ---- Drawing ----

void TutorialHand::ApplyPose(const Pose& pose) {
    const float opacity = std::lerp(fade.from, fade.to, fade.progress);
    const Vec2 position = glm::mix(startPosition, endPosition, pose.swipeProgress);
    Object& hand = handImg->GetObject();
    hand.SetLocalPosition({position, 0});
    hand.SetLocalScale(Vec3(std::lerp(1.0f, kPressedScale, pose.pressAmount)));
    handImg->color.a = pose.alpha * opacity;
    particles->GetObject().SetLocalPosition({position, 0});
    particles->colors.stops = {{0, Color(1, 1, 1, opacity)}, {1, Color(1, 1, 1, 0)}};
    trail->points.clear();
    if (pose.trailAlpha <= 0 || position == startPosition) return;
    trail->points = {Vec3(startPosition, 0), Vec3(position, 0)};
    trail->width = gesture.trailWidth * mainCanvas->ScaleFactor();
    trail->colors.stops = {{0, trailColor.WithAlpha(pose.trailAlpha * opacity)}};
}

}  // namespace Corvane::KeldarFootball
