#pragma once

#include "engine/draw/Effects.h"
#include "game/match/director/MatchCrew.h"
#include "game/pitch/stadium/StadiumScenery.h"

namespace Corvane::KeldarFootball {

class Team;
enum class RestartType;
struct Kit;

/// The kit that a team wears in this match.
const Kit& KitOf(const Game& match, TeamSide side);

/// The crowd in the stands, in the colours of the teams. The crowd is restless when the ball is near a goal, and jumps
/// up for a moment after a near miss. After a goal or a win, one side's fans jump, and the other side's fans sit with
/// their heads in their hands.
class Stands : public Component, public MatchCrew {
public:
    static void Describe(Type<Stands>& type);

    void SetUp(Game& match) override;
    void OnGoalScored(const GoalReport& report) override;
    void OnMatchWon(TeamSide side) override { Cheer(side); }
    void FilmGoal(SoccerPlayer& scorer, bool isOwn) override;
    void HideGoal() override;
    void OnPlayersPlaced(GameState state) override;
    /// Makes the crowd jump up at a long whistle. Always returns false, because an official has to show the signal.
    bool ShowSignal(const KeldarFootball::RefereeSignal& signal) override;
    void Update() override;

private:
    void OnShotReachedGoal(TeamSide, bool isHeld);
    void OnPlayStopped(RestartType restart, Team&);
    void Cheer(TeamSide side);
    void Gasp();
    float TargetMood(TeamSide side) const;

    Ref<Game> match;
    Ref<StadiumScenery> scenery;
    Ref<Emitter> confetti;                      ///< confetti where a scorer celebrates
    float cheerTimeLeft = 0, gaspTimeLeft = 0;  ///< remaining seconds
    TeamSide cheeringSide = TeamSide::Home;     ///< the team whose fans cheer, while the other team's fans sit
};

}  // namespace Corvane::KeldarFootball
