#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

class Team;

/// Plays a match automatically, triggers one event in it, then ends the run. The scene's name selects the event, as in
/// "broadcast/hattrick". kEvents lists all events.
class Broadcast : public Component, public MatchCrew {
public:
    static void Describe(Type<Broadcast>&) {}

    static std::vector<std::string_view> EventNames();
    /// If true, the run doesn't end after the event, so the caller can continue.
    bool continuesAfterEvent = false;
    bool IsOver() const { return isOver; }

    void SetUp(Game& game) override;
    void OnStart() override;
    void Update() override;

private:
    struct MatchEvent {
        std::string_view name;
        Routine (Broadcast::*show)();
    };
    static const MatchEvent kEvents[];

    Routine RunEvent(const MatchEvent& event);
    Routine ShowOneGoal() { return ScoreGoals(false, 1); }
    Routine ShowOwnGoal() { return ScoreGoals(true, 1); }
    Routine ShowHattrick() { return ScoreGoals(false, 3); }
    Routine ShowTutorialHand();
    Routine ShowWeather();
    Routine WaitForQuit();
    Routine EndCareerMatch();
    Routine SkipEverything();
    Routine WatchReplays();
    Routine ShowPause();

    /// Moves the defenders out of the way and makes the player's team score `goalCount` goals, or own goals if
    /// `isOwnGoal`.
    Routine ScoreGoals(bool isOwnGoal, int goalCount);
    void ClearGoal(Team& defenders) const;
    bool IsInPlay() const;

    Ref<Game> match;
    SimulatedTouches touches{*this};
    float playTime = 0;  // seconds of play since this was last set to 0
    bool isOver = false;
};

}  // namespace Corvane::KeldarFootball
