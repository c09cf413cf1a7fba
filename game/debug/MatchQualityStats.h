#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Counts movements that look unnatural, such as sudden turns, overlapping footballers and needless stops. Also
/// measures the longest series of completed passes.
class MatchQualityStats {
public:
    /// Call every frame during play.
    void Update(std::span<const Ref<SoccerPlayer>> players, float deltaTime);
    /// Call when play resumes. Discards the recent movements of all footballers, because they may have been
    /// repositioned.
    void OnPlayResumed();
    void RecordCompletedPass(FieldSide side);
    void RecordPossession(FieldSide side);
    /// All stats in one line.
    std::string Summary() const;

private:
    static constexpr size_t kHistoryLength = 30;  // half a second, in frames

    struct TrackedFootballer {
        std::array<float, kHistoryLength> recentYaws{};
        size_t frameCount = 0;                               // number of frames since the last interruption
        std::array<float, 2 * kHistoryLength> yawChanges{};  // in each frame of the last second, in degrees
        float yawChangeSum = 0;                              // sum of `yawChanges`
        float timeSinceSpin = 1, timeSinceAboutTurn = 0;     // in seconds
        int aboutTurnCount = 0;                              // number of about-turns in quick succession
        Vec3 position{0};                                    // position in the previous frame
        float speedFraction = 0;                             // as a fraction of his full speed
        float timeSinceLastRun = 3600;                       // in seconds
        bool hasStoppedSinceLastRun = false;                 // whether he has stopped since he last ran
    };
    void TrackTurns(TrackedFootballer& footballer, float yaw, float deltaTime);
    void TrackSpeed(TrackedFootballer& footballer, const SoccerPlayer& player, float deltaTime);
    void TrackSpins(TrackedFootballer& footballer, float yawChange, float deltaTime);

    std::vector<TrackedFootballer> trackedFootballers;
    std::vector<Vec3> currentPositions;  // positions of all footballers in this frame
    double playTime = 0, totalOutfieldPlayerTime = 0, playerOverlapTime = 0;
    int snapTurnCount = 0, spinCount = 0, repeatedTurnCount = 0, needlessStopCount = 0;
    int passChainLength = 0, longestPassChainLength = 0;
    FieldSide passChainSide{};
};

}  // namespace Corvane::KeldarFootball
