#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

class Team;

/// Triggers an event in an automatic match, then ends the run. The scene's name selects the event, as in
/// "broadcast/hattrick". kMoments lists all events.
class Broadcast : public Component, public MatchCrew {
public:
    static void Describe(Type<Broadcast>&) {}

    static std::vector<std::string_view> EventNames();
    /// True if the caller decides what follows. Otherwise the run ends.
    bool isGuided = false;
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

    Routine Run(const MatchEvent& moment);
    Routine ShowOneGoal() { return Score(false, 1); }
    Routine ShowOwnGoal() { return Score(true, 1); }
    Routine ShowHattrick() { return Score(false, 3); }
    Routine ShowTutorialHand();
    Routine ShowWeather();
    Routine WaitForQuit();
    Routine EndCareerMatch();
    Routine SkipEverything();
    Routine WatchReplays();
    Routine ShowPause();

    /// Lets the player's team score into an empty goal, or into its own if `isOwnGoal`.
    Routine Score(bool isOwnGoal, int goalCount);
    void ClearGoal(Team& defenders) const;
    bool IsInPlay() const;

    Ref<Game> match;
    SimulatedTouches touches{*this};
    float playTime = 0;  // seconds of play since it was last reset
    bool isOver = false;
};

}  // namespace Corvane::KeldarFootball
