#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {
class GameSettings;
}

namespace Corvane::KeldarFootball::AI::v1 {

/// A legacy footballer (version 1). AIController assigns him a cell of the pitch, and he responds with a shot, a pass,
/// a tackle or a run.
class RegionPlayer : public SoccerPlayer {
public:
    static void Describe(Engine::Type<RegionPlayer>& type) { type.Base<SoccerPlayer>(); }

    /// Sets the cell that the footballer should run or play to. If he is already there, he turns to the ball.
    void GiveNextRegion(const Region& cell);
    /// Returns the last cell assigned, or nullptr.
    const Region* NextRegion() const { return nextRegion; }

    /// Returns the cell at `position`. If the position is outside the pitch, returns the nearest cell, because the ball
    /// may come to rest on the line.
    const Region& RegionByPosition(Vec3 position) const override;
    void Tick(float dt) override;
    void StartPlaying() override;
    void ResetPosition(std::optional<float> teamLerp) override;
    void OnCreate() override;

private:
    void AIv1();
    bool IsAlreadyAt(const Region& cell) const;
    /// Returns whether an opponent is in the same cell, in front of the footballer.
    bool IsUnderPressure() const;
    bool IsFacing(Vec3 point, float minCosine) const;
    Vec3 CenterOf(const Region& cell) const { return AtStandingHeight(Regions()->RegionToWorldPos(cell)); }
    bool RunTo(Vec3 point) { return MoveAndChangeState(point, IsSprintAllowed()); }

    // The Try functions are possible responses to an assigned cell. They are called in turn until one returns true or
    // Taken.
    enum class ShotAttempt { None, RunUp, Taken };
    ShotAttempt TryShot(const Region& cell, const GameSettings& allowed);
    bool TryShortPass(const Region& cell, const GameSettings& allowed);
    bool TryTackle(const Region& cell, const GameSettings& allowed);
    bool TryDirectPass(const Region& cell, const GameSettings& allowed);
    bool TryRun(const Region& cell, const GameSettings& allowed);

    const Region* nextRegion = nullptr;
    bool hasPendingRegion = false;  // true if a cell has been assigned but the footballer hasn't responded yet
};

}  // namespace Corvane::KeldarFootball::AI::v1
