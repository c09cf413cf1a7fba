#pragma once

#include "game/debug/MatchQualityStats.h"
#include "game/debug/PositionStats.h"
#include "game/match/director/Game.h"

namespace Corvane::KeldarFootball {

/// Prints a line for each event in a headless match, and a summary at the end. Also detects if the match, the ball or a
/// footballer is stuck. In that case, prints the details and restarts play.
class MatchReporter : public Component {
public:
    static void Describe(Type<MatchReporter>& type);

    /// The phases of a match, whose durations are measured separately.
    enum class Phase { Play, Preview, Goals, Restarts, Breaks, Penalties, Count };
    /// Match statistics counted so far, exposed for tests.
    struct Stats {
        int passes = 0, completedPasses = 0, interceptions = 0, tackles = 0, shots = 0, shotsOnTarget = 0, saves = 0,
            stuckIncidentCount = 0;
        std::array<double, size_t(Phase::Count)> phaseSeconds{};
        bool isOver = false;
    };
    const Stats& GetStats() const { return stats; }
    bool isSilent = false;

    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    void OnPass(TeamSide side);
    void OnShot(TeamSide side);
    void OnShotOnTarget(TeamSide defendingSide, bool isSave);
    void OnKickoff(Team& team);
    void OnPlayStopped(RestartType pendingRestart, Team& team);
    void OnPlayResumed();
    void OnGoalScored(const GoalReport& goalReport);
    void OnPenaltyTaken(SoccerPlayer& taker, bool isScored);
    void OnPeriodEnded(const PeriodSummary& summary);
    void OnMatchFinished(const MatchReport& report);
    void OnBallOwnerChanged(BallOwner* owner);

    /// The state of the match, and flags for everything that it may be waiting for, such as a tap, a break or a set
    /// piece.
    using WaitState = std::array<int, 8>;
    static std::string DescribeWaitState(const WaitState& flags);
    std::string FormatClock() const;
    Phase CurrentPhase() const;
    void QuitAfterMatch();
    bool IsStandaloneMatch() const;
    void CheckOpenPlay();
    void CheckWaitTime();
    void CheckPauseState();
    void CheckFootballer(SoccerPlayer& player, size_t index);
    void ReportStuck(std::string_view what, const SoccerPlayer* player);
    void PrintLine(std::string_view line) const;
    void PrintResult(const MatchReport& report, const PeriodSummary& summary);

    Ref<Game> match;
    Stats stats;
    MatchQualityStats matchQualityStats;
    PositionStats positionStats;
    double loadTime = 0;  // when the scene was loaded, in seconds
    bool hasPrintedTeams = false;
    struct PendingRestart {
        RestartType kind;
        Ref<Team> team;
        std::string clock;
        double time = 0;
    };
    std::optional<PendingRestart> pendingRestart;
    std::optional<MatchReport> report;
    bool isPassUnderWay = false;
    const Team* cornerTeam = nullptr;  // the team that took a corner, until somebody touches the ball
    Ref<BallOwner> passer, lastOwner;
    double ballLossTime = -1;

    // Records where the ball or a footballer has been standing still, and for how long.
    struct Standstill {
        Vec3 position{0};
        float seconds = 0, lockedSeconds = 0;
    };
    Standstill ballStandstill;
    std::vector<Standstill> standstills;
    float waitingSeconds = 0, inconsistentSeconds = 0;
    WaitState waitState{};
};

}  // namespace Corvane::KeldarFootball
