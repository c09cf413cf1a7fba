#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Graphic.h"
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
    /// Of its outer bands.
    void SetColors(Color home, Color away);
    /// The next wipe, and only that one, lets everybody read first that there was a goal.
    void AnnounceGoal(const Asset<Picture>& crestOfScorer, Color shirt);

    // ---- For its clip ----

    void OnTransitionPrePeaked() { PrePeaked.Raise(); }
    void OnTransitionPeak() { Peaked.Raise(); }
    void OnTransitionEnded();

    void OnCreate() override;

private:
    void Begin();
    Routine BeginLater(float seconds);

    Ref<Animator> animator;
    Ref<Canvas> canvas;
    std::vector<Ref<Graphic>> homeBands, awayBands, wordBands;
    Ref<Image> crest;
    bool hasWord = false;  // the next one
    bool isAnimating = false;
    int asked = 0;  // how often, so that a new wipe outlives the end of the last one
};

}  // namespace Corvane::KeldarFootball
