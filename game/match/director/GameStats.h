#pragma once

#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

class BallOwner;

struct GameTeamStats {
    double possession = 0;  ///< in real seconds
    int shots = 0, shotsOffTarget = 0;
    int passes = 0, completedPasses = 0;
    int saves = 0, corners = 0, throwIns = 0;

    int ShotsOnTarget() const { return shots - shotsOffTarget; }
};

/// Collects the match statistics of both teams. A pass is counted when a footballer receives it, and a shot when it
/// goes in, is saved or misses the goal. Shots blocked by field players aren't counted.
class GameStats : public Component {
public:
    static void Describe(Type<GameStats>&) {}

    /// Raised when a pass has been received or lost. The arguments are the passing team, the type (always Pass), and
    /// whether a teammate received the ball.
    Event<TeamSide, GameStatType, bool> StatUpdated;

    const GameTeamStats& Stats(TeamSide side) const { return stats[size_t(side)]; }
    GameTeamStats& Stats(TeamSide side) { return stats[size_t(side)]; }
    /// The team's statistics for the match report. Possession is in percent.
    TeamStatsSummary CreateSummary(TeamSide side) const;

    // ---- Possession ----

    void StartLogging();
    void StopLogging();
    void AddPossessionOnPause();
    void UpdatePosession(const BallOwner* owner);

    // ---- Passes and shots ----

    void PassStart(TeamSide side);
    void PassFinished(TeamSide side);
    void ResetPassFlag() { passingSide.reset(); }
    void ShotStart(TeamSide side) { shootingSide = side; }
    void ShotOnTarget(TeamSide defendingSide, bool wasSaved);
    void ShotOffTarget(TeamSide defendingSide);

    void Corner(TeamSide side) { ++Stats(side).corners; }
    void ThrowIn(TeamSide side) { ++Stats(side).throwIns; }

private:
    void AddPosession();

    std::array<GameTeamStats, 2> stats;
    double possessionStartTime = 0;
    std::optional<TeamSide> sideInPossession, shootingSide, passingSide;
};

}  // namespace Corvane::KeldarFootball
