#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Counts movements that look wrong to a viewer, such as sudden turns, overlaps and needless stops.
class MovementStats {
public:
    /// Call every frame during play.
    void Update(std::span<const Ref<SoccerPlayer>> players, float dt);
    /// Call when play was stopped, because footballers may be repositioned.
    void Interrupt();
    void PassArrived(FieldSide side);
    void BallWonBy(FieldSide side);
    /// All stats in one line.
    std::string Summary() const;

private:
    static constexpr size_t kHistory = 30;  // frames in half a second

    struct Footballer {
        std::array<float, kHistory> yaws{};
        size_t frames = 0;                                // since the last interruption
        std::array<float, 2 * kHistory> turns{};          // degrees in each frame of the last second
        float turnSum = 0;                                // the sum of `turns`
        float timeSinceSpin = 1, timeSinceAboutTurn = 0;  // seconds
        int aboutTurns = 0;                               // in quick succession
        Vec3 position{0};                                 // in the previous frame
        float relativeSpeed = 0;                          // fraction of his full speed
        float timeSinceRun = 3600;                        // seconds
        bool hasStopped = false;                          // since he last ran
    };
    void TrackTurns(Footballer& body, float yaw, float dt);
    void TrackSpeed(Footballer& body, const SoccerPlayer& player, float dt);
    void TrackSpins(Footballer& body, float turn, float dt);

    std::vector<Footballer> footballers;
    std::vector<Vec3> positions;  // of all footballers in this frame
    double seconds = 0, footballerSeconds = 0, overlapSeconds = 0;
    int snapTurns = 0, spins = 0, repeatedTurns = 0, needlessStops = 0;
    int passChain = 0, longestPassChain = 0;
    FieldSide passChainSide{};
};

}  // namespace Corvane::KeldarFootball
