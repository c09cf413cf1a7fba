#pragma once

#include "engine/draw/Effects.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class HandState { None, Tap, TapAndHold, Swipe };

struct HandGesture {
    HandState state = HandState::None;
    Vec3 from{0}, to{0};     ///< `to` is only used for swipes
    bool isWorldPos = true;  ///< if false, positions are in layout units from the centre of the screen
    float trailWidth = 16;   ///< in layout units
    float speed = 1;         ///< speed of a swipe; at 1, it takes a third of a second
};

/// An animated hand that demonstrates a tap, a tap and hold, or a swipe in a loop. It uses real time, so it also moves
/// while game time is stopped.
class TutorialHand : public Component {
public:
    static void Describe(Type<TutorialHand>& type);

    /// Starts demonstrating a gesture, or hides the hand if the gesture's state is HandState::None. World positions are
    /// converted to screen positions at the start, so the hand doesn't follow camera movements.
    void Setup(const HandGesture& newGesture);
    void DisableHand() { Setup({}); }
    bool IsActive() const { return gesture.state != HandState::None; }
    HandState State() const { return gesture.state; }
    /// Pauses the gesture and hides the hand, or continues the gesture where it was paused.
    void SetPaused(bool paused);
    bool IsPaused() const { return isPaused; }
    /// Fades the hand and its effects from one opacity to another, over a quarter of a second.
    void AlphaLerp(float from, float to) { fade = {from, to, 0}; }

    void OnCreate() override;
    void LateUpdate() override;

private:
    /// The appearance of the hand at one moment of a gesture.
    struct Pose {
        float pressAmount = 0;    ///< 0 to 1
        float swipeProgress = 0;  ///< completed fraction of the swipe
        float alpha = 1, trailAlpha = 0;
    };
    Pose TapPose(float holdTime, float restTime);
    Pose SwipePose();
    bool IsPitchTouched() const;
    void ApplyPose(const Pose& pose);
    void UpdatePositions();
    Vec2 ToCanvasPosition(Vec3 point) const;
    void UpdateVisibility() const;

    Ref<Canvas> mainCanvas;  // used for the particles and the trail; the hand has its own canvas
    Ref<Graphic> handImg;
    Ref<Emitter> particles;  // played at the moment of a tap
    Ref<Line> trail;
    Color trailColor = Color::FromHex(0xfff44f);

    HandGesture gesture;
    Vec2 startPosition{0}, endPosition{0};
    Vec2 canvasSize{0};  // the size of the canvas when the positions were computed
    float time = 0;      // seconds since the gesture last started
    bool isPaused = false;
    struct Fade {
        float from = 1, to = 1, progress = 1;
    } fade;
};

}  // namespace Corvane::KeldarFootball
