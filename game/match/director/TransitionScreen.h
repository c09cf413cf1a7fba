#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Animator;
}

namespace Corvane::KeldarFootball {

enum class TransitionStage { Started, AlmostCovered, Covered, Ended };

/// A full-screen transition that hides the pitch while footballers are repositioned. Raises events shortly before the
/// screen is covered, when it is covered, and at the end. Ignores the time scale.
class TransitionScreen : public Component {
public:
    static void Describe(Type<TransitionScreen>& type);

    Event<> AlmostCovered, Covered, Ended;

    /// Whether a transition is running or waiting for its start delay.
    bool IsAnimating() const { return isAnimating; }
    /// Whether a transition is running, except during its start delay.
    bool IsVisible() const { return canvas->IsEnabled(); }
    /// The current stage of the transition. Every stage except Started also raises an event.
    TransitionStage CurrentStage() const { return currentStage; }
    void Play();
    /// Starts the transition after a delay, in seconds of real time.
    void PlayDelayed(float delay);
    /// Sets the colours of the outer bands of the transition.
    void SetColors(Color home, Color away);
    /// Makes the next transition begin with a goal announcement. Later transitions aren't affected.
    void PrepareGoalAnnouncement(const Asset<Picture>& teamCrest, Color shirtColor);

    // ---- Animation events ----

    void OnTransitionPrePeaked();
    void OnTransitionPeak();
    void OnTransitionEnded();

    void OnCreate() override;

private:
    void StartAnimation();
    Routine StartAnimationAfterDelay(float delay);

    Ref<Animator> animator;
    Ref<Canvas> canvas;
    std::vector<Ref<Graphic>> homeBands, awayBands, goalTextBands, goalWord;
    std::vector<Color> goalWordColors;  // golden
    Ref<Image> crest;
    bool willAnnounceGoal = false;  // true if the next transition announces a goal
    bool isAnimating = false;
    TransitionStage currentStage = TransitionStage::Ended;
    int playRequestCount = 0;  // number of transitions requested, so that the end of an old one doesn't end a new one
};

}  // namespace Corvane::KeldarFootball
