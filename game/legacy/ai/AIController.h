#pragma once

#include "game/legacy/ai/RegionMarks.h"
#include "game/pitch/regions/Regions.h"

namespace Corvane::KeldarFootball {
class SoccerPlayer;
class Team;
}  // namespace Corvane::KeldarFootball

namespace Corvane::KeldarFootball::AI::v1 {

class AI;
class RegionPlayer;
struct AISettings;

/// Decides which cell of the pitch grid a legacy footballer runs to. Each update assigns weights to all cells,
/// depending on the ball and the other footballers, and chooses one of the best cells.
///
/// AIController.cpp contains the update, and AIControllerWeights.cpp the weights.
class AIController : public Component {
public:
    static void Describe(Type<AIController>&) {}
    using Marks = RegionMarks<AIController>;

    // Used by TeamAI to schedule updates.
    int64_t lastUpdateFrame = -1, nextUpdateFrame = -1;  // frame numbers
    bool shouldSkipNextUpdate = false;

    RegionPlayer* ParentPlayer() const { return parentPlayer; }
    /// Applies the settings for the footballer's role.
    void SetSettings(const AI& ai);
    /// Assigns weights to all cells, and chooses one of the best. Cells that are already locked for teammates in
    /// `markedRegions` get lower weights.
    void DoWeights(const Marks* markedRegions = nullptr);
    /// Sends the footballer to the chosen cell, if there is one.
    void DoUsingWeights();

    /// The Manhattan distance to the ball, in cells.
    int DistanceToBall() const;
    /// Whether the footballer's team was attacking at the last update.
    bool IsAttacking() const { return isAttacking; }
    std::span<const Region* const> BestRegions() const { return bestRegions; }
    const Region* BestRegion() const { return bestRegion; }

    void OnCreate() override;

private:
    void CaptureMatchState();
    bool ComputeIsAttacking() const;
    void ChooseRegion();

    // These functions add weights to the cells of the grid.
    void AddMovementAreaWeights();
    void AddFormationPositionWeights();
    void AddTeammateWeights(const SoccerPlayer& teammate);
    void AddThroughBallWeights(const SoccerPlayer& teammate, const Region& teammateRegion, int bonus);
    void AddOpponentWeights(const SoccerPlayer& opponent);
    void AddEvasionWeights(const Region& opponentRegion);
    void AddCarrierWeights(const SoccerPlayer& carrier, const Region& carrierRegion);
    void AddPassingLaneWeights(const Region& opponentRegion);
    void AddGoalWeights();
    void AddGoalkeeperWeights();
    void AddLooseBallWeights();

    const Region& RegionAt(Vec3 position) const;
    /// The direction from one point to another on the grid.
    static Heading HeadingBetween(Vec3 from, Vec3 to);
    /// The column of a cell, counted from the footballer's own goal.
    int ColumnOf(const Region& region) const { return regions->XBySide(region.x, side); }
    bool IsInMovementRange(const Region& region) const { return regions->CheckFlag(region, MOVERANGE_FLAG); }
    bool IsLocked(const Region& region) const { return marks && marks->RegionIsLocked(region.index); }
    void AddWeight(const Region& region, uint32_t flag, int weight);
    /// Sets `flag` on a cell. Also adds `weight` to the cell if the footballer may enter it and it isn't locked for a
    /// teammate.
    void AddWeightIfFree(const Region& region, uint32_t flag, int weight);

    Ref<RegionPlayer> parentPlayer;
    Ref<class Regions> regions;
    const AISettings* settings = nullptr;

    // The match state at the current update.
    const Marks* marks = nullptr;
    Ref<Team> opposingTeam;
    const Region *currentRegion = &Region::kInvalid, *ballRegion = &Region::kInvalid;
    FieldSide side = FieldSide::Left;
    int forwardStep = 1;  // column step towards the opponents' goal, 1 or -1
    int currentColumn = 0, goalDistance = 0;
    bool hasBall = false, teamHasBall = false, isAttacking = false;

    std::vector<const Region*> bestRegions;
    const Region* bestRegion = nullptr;
    int numBestRegions = 3;
};

}  // namespace Corvane::KeldarFootball::AI::v1
