#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {
class GameSettings;
}

namespace Corvane::KeldarFootball::AI::v1 {

/// A footballer of the first generation. AIController gives him a cell of the pitch, and he makes of it what he can: a
/// shot, a pass, a tackle or a run.
class RegionPlayer : public SoccerPlayer {
public:
    static void Describe(Engine::Type<RegionPlayer>& type) { type.Base<SoccerPlayer>(); }

    /// The cell to go to, or to play to. If he stands there already, he turns to the ball.
    void GiveNextRegion(const Region& cell);
    /// The last cell that he was told, or none.
    const Region* NextRegion() const { return nextRegion; }

    /// The cell of a point; beside the pitch the nearest one, as the ball may come to rest on the line.
    const Region& RegionByPosition(Vec3 position) const override;
    void Tick(float dt) override;
    void StartPlaying() override;
    void ResetPosition(std::optional<float> teamLerp) override;
    void OnCreate() override;

private:
    void AIv1();
    bool StaysAt(const Region& cell) const;
    /// True if an opponent stands in the same cell, in front of him.
    bool IsPressed() const;
    bool LooksTowards(Vec3 point, float cosine) const;
    Vec3 CenterOf(const Region& cell) const { return OnGround(Regions()->RegionToWorldPos(cell)); }
    bool Run(Vec3 point) { return MoveAndChangeState(point, AllowSprint()); }

    // What he makes of a cell. Each answers true when it was possible, and nothing else is tried.
    enum class Shot { None, RunsUp, Taken };
    Shot TryShot(const Region& cell, const GameSettings& allowed);
    bool TryShortPass(const Region& cell, const GameSettings& allowed);
    bool TryTackle(const Region& cell, const GameSettings& allowed);
    bool TryDirectPass(const Region& cell, const GameSettings& allowed);
    bool TryRun(const Region& cell, const GameSettings& allowed);

    const Region* nextRegion = nullptr;
    bool gotNextRegion = false;  // and has not acted on it yet
};

}  // namespace Corvane::KeldarFootball::AI::v1
