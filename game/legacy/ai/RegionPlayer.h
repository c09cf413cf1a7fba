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

    /// Sets the cell to which the footballer should run or play the ball. If he is already there, he turns to the ball.
    void GiveNextRegion(const Region& region);
    /// The last cell assigned, or nullptr.
    const Region* NextRegion() const { return nextRegion; }

    /// The cell at `position`. If the position is outside the pitch, returns the nearest cell, because the ball may
    /// come to rest on the line.
    const Region& RegionByPosition(Vec3 position) const override;
    void Tick(float dt) override;
    void StartPlaying() override;
    void ResetPosition(std::optional<float> teamLerp) override;
    void OnCreate() override;

private:
    void AIv1();
    bool IsAlreadyAt(const Region& region) const;
    /// Whether an opponent is in the same cell, in front of the footballer.
    bool IsUnderPressure() const;
    bool IsFacing(Vec3 point, float minCosine) const;
    Vec3 RegionCenter(const Region& region) const { return AtStandingHeight(Regions()->RegionToWorldPos(region)); }
    bool RunTo(Vec3 point) { return MoveAndChangeState(point, IsSprintAllowed()); }

    // The result of TryShot. TurningToGoal means that the footballer must still turn towards the goal.
    enum class ShotAttempt { None, TurningToGoal, Taken };
    ShotAttempt TryShot(const Region& region, const GameSettings& settings);
    bool TryShortPass(const Region& region, const GameSettings& settings);
    bool TryTackle(const Region& region, const GameSettings& settings);
    bool TryThroughBall(const Region& region, const GameSettings& settings);
    bool TryRun(const Region& region, const GameSettings& settings);

    const Region* nextRegion = nullptr;
    bool isNextRegionNew = false;  // true if a cell has been assigned but the footballer hasn't responded yet
};

}  // namespace Corvane::KeldarFootball::AI::v1
