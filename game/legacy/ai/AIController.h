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

/// Decides where a legacy footballer goes. On each update, it evaluates the ball and the other footballers, assigns
/// weights to all cells of the footballer's own region grid and chooses one of the best cells.
///
/// AIController.cpp contains the update, AIControllerWeights.cpp the weights.
class AIController : public Component {
public:
    static void Describe(Type<AIController>&) {}
    using Marks = RegionMarks<AIController>;

    // Used by TeamAI to schedule updates.
    int64_t lastUpdate = -1, nextUpdate = -1;  // frame numbers
    bool forceSkipUpdate = false;              ///< skip the next update

    RegionPlayer* ParentPlayer() const { return parentPlayer; }
    /// Applies the settings for the footballer's role.
    void SetSettings(const AI& ai);
    /// Assigns weights to the cells and chooses one of them. Cells that teammates have locked in `markedRegions` are
    /// less attractive.
    void DoWeights(const Marks* markedRegions = nullptr);
    /// Sends the footballer to the chosen cell, if any.
    void DoUsingWeights();

    /// The Manhattan distance to the ball, in cells.
    int DistanceToBall() const;
    /// True if the footballer's team was attacking at the last update.
    bool IsAttacking() const { return isAttacking; }
    std::span<const Region* const> BestRegions() const { return bestRegions; }
    const Region* BestRegion() const { return bestRegion; }

    void OnCreate() override;

private:
    void UpdateSituation();
    bool IsTeamAttacking() const;
    void ChooseRegion();

    // Each of these adds weights to the cells of the grid.
    void WeighMovementArea();
    void WeighFormationPosition();
    void WeighTeammate(const SoccerPlayer& teammate);
    void WeighThroughBall(const SoccerPlayer& teammate, const Region& teammateCell, int bonus);
    void WeighOpponent(const SoccerPlayer& opponent);
    void WeighAwayFrom(const Region& opponent);
    void WeighCarrier(const SoccerPlayer& carrier, const Region& carrierCell);
    void WeighPassingLane(const Region& opponent);
    void WeighGoal();
    void WeighGoalkeeper();
    void WeighLooseBall();

    const Region& CellOf(Vec3 position) const;
    /// The grid direction from one point to another.
    static Heading HeadingTo(Vec3 from, Vec3 to);
    /// The column of a cell, counted from the footballer's own goal.
    int ColumnOf(const Region& region) const { return regions->XBySide(region.x, side); }
    bool IsInRange(const Region& region) const { return regions->CheckFlag(region, MOVERANGE_FLAG); }
    bool IsLocked(const Region& region) const { return marks && marks->RegionIsLocked(region.index); }
    void AddWeight(const Region& region, uint32_t flag, int weight);
    /// Adds the weight only if the footballer may enter the cell and no teammate has locked it.
    void AddWeightIfFree(const Region& region, uint32_t flag, int weight);

    Ref<RegionPlayer> parentPlayer;
    Ref<class Regions> regions;
    const AISettings* settings = nullptr;

    // The situation at the current update.
    const Marks* marks = nullptr;
    Ref<Team> opponents;
    const Region *currentCell = &Region::kInvalid, *ballCell = &Region::kInvalid;
    FieldSide side = FieldSide::Left;
    int forwardStep = 1;  // column step towards the opponents' goal, 1 or -1
    int currentColumn = 0, goalDistance = 0;
    bool hasBall = false, teamHasBall = false, isAttacking = false;

    std::vector<const Region*> bestRegions;
    const Region* bestRegion = nullptr;
    int numBestRegions = 3;
};

}  // namespace Corvane::KeldarFootball::AI::v1
