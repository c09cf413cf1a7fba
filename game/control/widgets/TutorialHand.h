#pragma once

#include "engine/draw/Effects.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class HandState { None, Tap, TapAndHold, Swipe };

/// What the hand shows.
struct HandGesture {
    HandState state = HandState::None;
    Vec3 from{0}, to{0};     ///< only a swipe goes somewhere
    bool isWorldPos = true;  ///< else they are layout units from the middle of the screen
    float trailWidth = 16;   ///< layout units
    float speed = 1;         ///< of a swipe; at 1 it takes a third of a second
};

/// A hand on the screen that shows what to do with a finger, again and again: tap, tap and hold, or swipe. It moves in
/// real time, also while the game stands still.
class TutorialHand : public Component {
public:
    static void Describe(Type<TutorialHand>& type);

    /// Points of the world are turned into points of the screen once, and again if that changes its shape. A state of
    /// None hides the hand.
    void Setup(const HandGesture& shown);
    void DisableHand() { Setup({}); }
    bool IsActive() const { return gesture.state != HandState::None; }
    HandState State() const { return gesture.state; }
    /// Hides it for a while; then it goes on where it was.
    void SetPaused(bool value);
    bool IsPaused() const { return isPaused; }
    /// Fades all of it within a quarter of a second.
    void AlphaLerp(float from, float to) { fade = {from, to, 0}; }

    void OnCreate() override;
    void LateStep() override;

private:
    /// One moment of a gesture.
    struct Look {
        float pressed = 0;  ///< 0 to 1
        float way = 0;      ///< the share of a swipe that is done
        float alpha = 1, trail = 0;
    };
    Look Tap(float hold, float rest);
    Look Swipe();
    bool IsGrassTouched() const;
    void Show(const Look& look);
    void Aim();
    Vec2 OnCanvas(Vec3 point) const;
    void ShowCanvas() const;

    Ref<Canvas> mainCanvas;  // for particles and trail; the hand has a canvas of its own
    Ref<Graphic> handImg;
    Ref<Emitter> particles;  // at the moment of a tap
    Ref<Line> trail;
    Color trailColor = Color::Hex(0xfff44f);

    HandGesture gesture;
    Vec2 positionFrom{0}, positionTo{0};
    Vec2 room{0};    // the size of the canvas that they are on
    float time = 0;  // since it last began to show the gesture
    bool isPaused = false;
    struct Fade {
        float from = 1, to = 1, share = 1;
    } fade;
};

}  // namespace Corvane::KeldarFootball
