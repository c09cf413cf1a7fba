#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Animator;
}

namespace Corvane::KeldarFootball {

enum class WipeStage { Started, AlmostCovered, Covered, Ended };

/// The wipe that covers the screen while footballers are repositioned. It runs in real time. It raises an event shortly
/// before the screen is covered, when it is covered, and at the end.
class TransitionScreen : public Component {
public:
    static void Describe(Type<TransitionScreen>& type);

    Event<> PrePeaked, Peaked, Ended;

    /// True from the call of Play or PlayDelayed until the wipe has ended.
    bool IsAnimating() const { return isAnimating; }
    /// The current stage. Every stage except Started also raises an event.
    WipeStage CurrentStage() const { return currentStage; }
    void Play();
    /// Starts the wipe after this many real seconds.
    void PlayDelayed(float seconds);
    /// Sets the colours of the wipe's outer bands.
    void SetColors(Color home, Color away);
    /// Makes the next wipe, and only that one, begin with an announcement of the goal.
    void PrepareGoalAnnouncement(const Asset<Picture>& scorerCrest, Color shirtColor);

    // ---- Animation events ----

    void OnTransitionPrePeaked();
    void OnTransitionPeak();
    void OnTransitionEnded();

    void OnCreate() override;

private:
    void Begin();
    Routine BeginAfterDelay(float seconds);

    Ref<Animator> animator;
    Ref<Canvas> canvas;
    std::vector<Ref<Graphic>> homeBands, awayBands, goalTextBands;
    Ref<Image> crest;
    bool willAnnounceGoal = false;  // true if the next wipe announces a goal
    bool isAnimating = false;
    WipeStage currentStage = WipeStage::Ended;
    int requestCount = 0;  // number of wipes requested, so that the end of an old wipe doesn't end a new one
};

}  // namespace Corvane::KeldarFootball
