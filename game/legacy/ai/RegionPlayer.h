#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {
class GameSettings;
}

namespace Corvane::KeldarFootball::AI::v1 {

/// A legacy footballer (version 1). AIController assigns him a cell, and he responds with a shot, a pass, a tackle or a
/// run, depending on what is possible.
class RegionPlayer : public SoccerPlayer {
public:
    static void Describe(Engine::Type<RegionPlayer>& type) { type.Base<SoccerPlayer>(); }

    /// Assigns the cell to run or play to. If the footballer is already there, he turns to the ball.
    void GiveNextRegion(const Region& cell);
    /// The last cell assigned, or nullptr.
    const Region* NextRegion() const { return nextRegion; }

    /// The cell at a position. Outside the pitch, it is the nearest cell, because the ball may come to rest on the
    /// line.
    const Region& RegionByPosition(Vec3 position) const override;
    void Tick(float dt) override;
    void StartPlaying() override;
    void ResetPosition(std::optional<float> teamLerp) override;
    void OnCreate() override;

private:
    void AIv1();
    bool IsAlreadyAt(const Region& cell) const;
    /// True if an opponent is in the same cell, in front of the footballer.
    bool IsUnderPressure() const;
    bool IsFacing(Vec3 point, float minCosine) const;
    Vec3 CenterOf(const Region& cell) const { return AtStandingHeight(Regions()->RegionToWorldPos(cell)); }
    bool RunTo(Vec3 point) { return MoveAndChangeState(point, IsSprintAllowed()); }

    // Possible responses to an assigned cell. Once one of them returns true or Taken, no other response is tried.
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
