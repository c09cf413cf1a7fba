#pragma once

#include "game/debug/bots/MatchTouches.h"
#include "game/debug/bots/PersonChoice.h"
#include "game/debug/bots/PersonFigures.h"
#include "game/debug/bots/TackleCount.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// A clumsy person who plays the human's side through a whole match by touches alone, with the word "person" behind the
/// scene's name. More words say who he is: "child", "expert" or "runner", else a usual player; "swipes" instead of
/// buttons; "sprints" for a runner.
///
/// PitchSight is what he sees, PersonChoice what he decides with the ball, MatchPersonDeeds.cpp what he presses.
class MatchPerson : public Component {
public:
    static void Describe(Type<MatchPerson>& type);

    void OnEnable() override;
    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    void OnPeriod(const MatchBreak& ended);
    void Resume();
    void Decide();
    /// Worth a sprint.
    static bool IsFar(const PitchView& view);
    void PlayOn(const PitchView& view);
    void Defend(const PitchView& view);
    /// Pushes the stick from where he believes his man is.
    void RunTo(const PitchView& view, Vec3 point);
    /// With the right thumb, while the left one aims.
    void Do(Routine next) { deed = StartRoutine(std::move(next)); }

    // ---- MatchPersonDeeds.cpp ----

    Routine Pass(Vec3 to);
    Routine Shoot(Vec3 corner);
    Routine Press();
    Routine Sprint();
    Routine TakeSetPiece();
    Routine TakePenalty();
    Routine Dive();

    Ref<Game> game;
    Ref<TrialMatch> trial;
    Thumbs thumbs{*this};
    PersonSkill skill;
    PitchSight sight;
    TapWatch taps;
    TackleCount tackles;
    PersonFigures figures;
    bool swipes = false;
    std::optional<bool> schemeBefore;  // the player's own
    float untilDecision = 0;           // seconds
    std::optional<Vec3> aim;           // where the stick points while the other thumb kicks
    Ref<RunningRoutine> deed, resuming;
};

}  // namespace Corvane::KeldarFootball
