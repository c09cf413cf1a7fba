#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Canvas.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The wipe that hides how everybody is put elsewhere. It tells three moments: shortly before all is covered, when it
/// is, and when it has gone. It runs in real time.
class TransitionScreen : public Component {
public:
    static void Describe(Type<TransitionScreen>& type);

    Event<> PrePeaked, Peaked, Ended;

    /// From the moment it is asked for until it has gone.
    bool IsAnimating() const { return isAnimating; }
    void Play();
    /// After so many real seconds.
    void PlayDelayed(float seconds);

    // ---- For its clip ----

    void OnTransitionPrePeaked() { PrePeaked.Raise(); }
    void OnTransitionPeak() { Peaked.Raise(); }
    void OnTransitionEnded();

    void OnCreate() override;

private:
    Routine PlayLater(float seconds);

    Ref<Animator> animator;
    Ref<Canvas> canvas;
    bool isAnimating = false;
};

}  // namespace Corvane::KeldarFootball
