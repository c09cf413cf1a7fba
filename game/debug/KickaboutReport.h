#pragma once

#include "game/debug/FeelOfPlay.h"
#include "game/debug/Kickabout.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Writes down what happens in a Kickabout, a line for each event, and at the end what it comes to in 90 minutes.
/// Whatever stands still it names, and lets play begin anew.
class KickaboutReport : public Component {
public:
    static void Describe(Type<KickaboutReport>& type);

    /// Since play began. Sides by FieldSide.
    struct Figures {
        double seconds = 0;  ///< of play; restarts do not count
        int passes = 0, arrivals = 0, interceptions = 0, tackles = 0;
        int shots = 0, onTarget = 0, saves = 0, longRuns = 0, stuck = 0;
        std::array<int, 2> goals{};
        std::array<double, 2> possession{};
    };
    const Figures& Totals() const { return figures; }
    bool isSilent = false;

    void OnEnable() override;
    void OnDisable() override;
    void Update() override;
    void OnQuit() override { PrintTable(); }

private:
    void OnPass(TeamSide side);
    void OnShot(TeamSide side);
    void OnTarget(TeamSide defender, bool isSave);
    void OnScored(Team& scorer);
    void OnStopped(Restart next, Team& team);
    void OnOwnerChanged(BallOwner* owner);

    void FollowRun();
    void Watch();
    void WatchFootballer(SoccerPlayer& player, size_t index);
    void ReportStuck(std::string_view what, const SoccerPlayer* player);
    void Print(std::string_view line) const;
    void PrintTable() const;

    Ref<Kickabout> match;
    Figures figures;
    FeelOfPlay feel;
    bool isPassUnderWay = false;
    Ref<BallOwner> passer, runner, loser;
    Vec3 runnerPosition{0};
    float runLength = 0;
    double lossTime = -1;

    // For how long something has not moved, and where.
    struct Rest {
        Vec3 position{0};
        float seconds = 0, lockedSeconds = 0;
    };
    Rest ballRest;
    float restartSeconds = 0;
    std::vector<Rest> rests;
};

}  // namespace Corvane::KeldarFootball
