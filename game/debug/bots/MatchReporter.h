#pragma once

#include "game/debug/MovementStats.h"
#include "game/debug/PositionStats.h"
#include "game/match/director/Game.h"

namespace Corvane::KeldarFootball {

/// Prints a line for each event of a headless match, and a summary at the end. If the match, the ball or a footballer
/// gets stuck, reports that and restarts play.
class MatchReporter : public Component {
public:
    static void Describe(Type<MatchReporter>& type);

    /// The phases that the time of a match is divided into.
    enum class Share { Play, Preview, Goals, Restarts, Breaks, Penalties, Count };
    /// Stats for tests.
    struct Figures {
        int passes = 0, arrivals = 0, interceptions = 0, tackles = 0, shots = 0, onTarget = 0, saves = 0, stuck = 0;
        std::array<double, size_t(Share::Count)> seconds{};
        bool isOver = false;
    };
    const Figures& Totals() const { return figures; }
    bool isSilent = false;

    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    void OnPass(TeamSide side);
    void OnShot(TeamSide side);
    void OnTarget(TeamSide defender, bool isSave);
    void OnKickoff(Team& team);
    void OnStopped(Restart restart, Team& team);
    void OnResumed();
    void OnScored(const GoalNotice& notice);
    void OnPenalty(SoccerPlayer& taker, bool isScored);
    void OnPeriod(const MatchBreak& ended);
    void OnFinished(const MatchReport& report);
    void OnOwnerChanged(BallOwner* owner);

    /// The state of the match, and flags for what it may be waiting for.
    using Flags = std::array<int, 8>;
    static std::string DescribeFlags(const Flags& flags);
    std::string Clock() const;
    Share Now() const;
    void EndRun();
    bool IsWholeRun() const;
    void Watch();
    void WatchWaiting();
    void WatchPlayingOn();
    void WatchFootballer(SoccerPlayer& player, size_t index);
    void ReportStuck(std::string_view what, const SoccerPlayer* player);
    void Print(std::string_view line) const;
    void PrintResult(const MatchReport& report, const MatchBreak& last);

    Ref<Game> match;
    Figures figures;
    MovementStats feel;
    PositionStats shape;
    double loaded = 0;  // time when the scene was loaded
    bool isAnnounced = false;
    struct Pending {
        Restart restart;
        Ref<Team> team;
        std::string clock;
        double time = 0;
    };
    std::optional<Pending> restart;
    std::optional<MatchReport> report;
    bool isPassUnderWay = false;
    const Team* cornerOf = nullptr;  // the team whose corner nobody has touched yet
    Ref<BallOwner> passer, loser;
    double lossTime = -1;

    // How long the ball or a footballer has stood still, and where.
    struct Rest {
        Vec3 position{0};
        float seconds = 0, lockedSeconds = 0;
    };
    Rest ballRest;
    std::vector<Rest> rests;
    float waitingSeconds = 0, wrongSeconds = 0;
    Flags waitingFor{};
};

}  // namespace Corvane::KeldarFootball
