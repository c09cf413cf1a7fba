#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

class Team;

/// Plays a match automatically, triggers one event in it, and then quits the game. The scene name selects the event,
/// for example "broadcast/hattrick". kEvents lists all events.
class MatchEventDemo : public Component, public MatchCrew {
public:
    static void Describe(Type<MatchEventDemo>&) {}

    static std::vector<std::string_view> EventNames();
    /// If true, the game keeps running after the event instead of quitting.
    bool keepsRunningAfterEvent = false;
    bool IsEventOver() const { return isEventOver; }

    void SetUp(Game& game) override;
    void OnStart() override;
    void Update() override;

private:
    struct MatchEvent {
        std::string_view name;
        Routine (MatchEventDemo::*show)();
    };
    static const MatchEvent kEvents[];

    Routine RunEvent(const MatchEvent& event);
    Routine ShowOneGoal() { return ScoreGoals(false, 1); }
    Routine ShowOwnGoal() { return ScoreGoals(true, 1); }
    Routine ShowHatTrick() { return ScoreGoals(false, 3); }
    Routine ShowTutorialHand();
    Routine ShowWeather();
    Routine WaitForQuit();
    Routine EndCareerMatch();
    Routine SkipInterruptionsByTapping();
    Routine ShowReplays();
    Routine ShowPause();

    /// Makes the player's team score goals, or own goals if `isOwnGoal` is true. Moves the defenders out of the way
    /// first.
    Routine ScoreGoals(bool isOwnGoal, int goalCount);
    void MoveDefendersAway(Team& defenders) const;
    bool IsInPlay() const;

    Ref<Game> match;
    SimulatedTouches touches{*this};
    float playTime = 0;  // seconds of play since this was last set to 0
    bool isEventOver = false;
};

}  // namespace Corvane::KeldarFootball
