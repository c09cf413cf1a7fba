// Part of AIController: the weights of the cells.

#include "game/legacy/ai/AI.h"
#include "game/legacy/ai/AIController.h"
#include "game/legacy/ai/FormationLines.h"
#include "game/legacy/ai/RegionPlayer.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {
constexpr int kNearGoal = 7;  // in columns from the footballer's own goal line
}

// The flag is set even if `weight` is 0. Callers use this to mark a cell without making it more
// attractive, because RegionPlayer reads the flags when it acts.
void AIController::AddWeight(const Region& region, uint32_t flag, int weight) {
    regions->SetFlag(region, flag);
    regions->AddRegionWeight(region, weight);
}
void AIController::AddWeightIfFree(const Region& region, uint32_t flag, int weight) {
    AddWeight(region, flag, IsInMovementRange(region) && !IsLocked(region) ? weight : 0);
}

// ---- Movement area ----

void AIController::AddMovementAreaWeights() {
    constexpr int kMaxColumnsWithBall = 4;
    const int upper = GetFormationUpperY(*parentPlayer, !isAttacking);
    const int lower = GetFormationLowerY(*parentPlayer, !isAttacking);
    const int offside =
        isAttacking && !hasBall ? OffsideLineX(*parentPlayer, *opposingTeam) : std::numeric_limits<int>::max();
    const bool isNearGoal = currentColumn <= kNearGoal;
    // Ahead and behind, the weights are 50 and 25 when attacking, and 25 each when defending. Near
    // his own goal they become 75 and 0, or 50 and 0.
    const int weightAhead = (isAttacking ? 50 : 25) + (isNearGoal ? 25 : 0), weightBehind = isNearGoal ? 0 : 25;
    // For a defending footballer, the cells towards his own goal are the ones ahead. Example: a
    // team on the right attacks with forwardStep -1, so a columnOffset of -2 gives 2, which is
    // ahead.
    const int direction = isAttacking ? forwardStep : -forwardStep;
    for (const Region* cell : regions->GetRegionArea(*parentPlayer->MoveAreaStart(), *parentPlayer->MoveAreaEnd())) {
        const int columnOffset = cell->x - currentRegion->x, cellColumn = ColumnOf(*cell);
        if (hasBall && std::abs(columnOffset) > kMaxColumnsWithBall) continue;
        // `upper` and `lower` are exclusive, `offside` is inclusive. With an upper limit of 20,
        // the last permitted column is 19, or 18 if the offside line is in column 18.
        if (cellColumn >= upper || cellColumn <= lower || cellColumn > offside) continue;
        // MOVERANGE_FLAG is needed even if the option is off and the weight is 0, because later
        // weights depend on it and TryRun refuses cells without it.
        AddWeight(*cell, MOVERANGE_FLAG,
                  !settings->useMovementBoundaryRegions ? 0
                  : columnOffset * direction >= 0       ? weightAhead
                                                        : weightBehind);
    }
}

void AIController::AddFormationPositionWeights() {
    constexpr int kRadius = 3, kWeight = 25;
    const Region& formationCell = isAttacking ? *parentPlayer->AttackRegion() : *parentPlayer->DefenseRegion();
    for (const Region* cell : regions->GetNeighbouringRegions(formationCell, kRadius)) {
        // Cells outside the movement area are skipped, so the pull of the formation can't override
        // the limits applied before.
        if (IsInMovementRange(*cell)) AddWeight(*cell, MOVESUBRANGE_FLAG, kWeight);
    }
}

// ---- Teammates ----

void AIController::AddTeammateWeights(const SoccerPlayer& teammate) {
    constexpr int kPass = 50, kRisk = -25, kOccupied = -15, kCrowded = -10;
    const Region& teammateCell = RegionAt(teammate.Position());
    if (hasBall) {
        // A pass is worth 50, but only 25 if both footballers are in columns 0 to 7, in front of
        // their own goal.
        const int bonus = currentColumn <= kNearGoal && ColumnOf(teammateCell) <= kNearGoal ? kRisk : 0;
        AddWeight(teammateCell, TEAMON_FLAG, kPass + bonus);
        if (regions->CheckFlag(teammateCell, MY_FOV)) AddThroughBallWeights(teammate, teammateCell, bonus);
        return;
    }
    // Without the ball, teammates push him away so that the team spreads out. Penalties add up: a
    // cell next to two teammates loses 20.
    AddWeight(teammateCell, TEAMON_FLAG, IsInMovementRange(teammateCell) ? kOccupied : 0);
    for (const Region* cell : regions->GetNeighbouringRegionsRing(teammateCell, 1)) {
        AddWeight(*cell, TEAMNEIGHBOUR_FLAG, IsInMovementRange(*cell) ? kCrowded : 0);
    }
}

/// Adds weights to the cells ahead of a teammate, as targets for a through ball. `bonus` is added to each weight. For
/// longer passes, cells farther ahead of the teammate are preferred.
void AIController::AddThroughBallWeights(const SoccerPlayer& teammate, const Region& teammateRegion, int bonus) {
    constexpr int kWeight = 75, kBestLead = 10;
    const SoccerPlayer* goalkeeper = opposingTeam->Brankar();
    // The opponents' goalkeeper gives the direction of the run and the teammate's movement area
    // limits it, so both are required.
    if (!goalkeeper || !teammate.MoveAreaStart() || !teammate.MoveAreaEnd()) return;
    const Region &start = *teammate.MoveAreaStart(), &end = *teammate.MoveAreaEnd();
    const auto isBetween = [](int value, int a, int b) { return value >= std::min(a, b) && value <= std::max(a, b); };
    const int passLength = Regions::Manhattan(*currentRegion, teammateRegion);
    // A pass of 9 cells prefers a lead of 4 or more columns, one of 5 cells a lead of exactly 3,
    // and one of 2 cells a lead of at most 2.
    const auto isBestLead = [passLength](int lead) {
        return lead >= 4 ? passLength >= 8 : lead == 3 ? passLength >= 4 && passLength <= 7 : passLength <= 3;
    };
    const Heading heading = HeadingBetween(teammate.Position(), goalkeeper->Position());
    for (const Region* cell : regions->GetRegionsInDirection(teammateRegion, heading, {5, 1})) {
        if (!isBetween(cell->x, start.x, end.x) || !isBetween(cell->y, start.y, end.y)) continue;
        // This gives up to 85, so space ahead of the teammate is preferred to his own cell, which
        // gets 50 for a direct pass.
        AddWeight(*cell, TEAMFOV_FLAG,
                  kWeight + bonus + (isBestLead(std::abs(cell->x - teammateRegion.x)) ? kBestLead : 0));
    }
}

// ---- Opponents ----

void AIController::AddOpponentWeights(const SoccerPlayer& opponent) {
    const Region& opponentCell = RegionAt(opponent.Position());
    // A goalkeeper only matters here while he has the ball without holding it in his hands.
    // AddGoalkeeperWeights deals with him as an obstacle to shots.
    if (opponent.IsGoalkeeper() && (!opponent.HasBall() || opponent.BallInHands())) return;
    if (!hasBall && !IsInMovementRange(opponentCell)) return;
    regions->SetFlag(opponentCell, ENEMYON_FLAG);
    if (teamHasBall && isAttacking) {
        AddEvasionWeights(opponentCell);
    } else if (opponent.HasBall()) {
        AddCarrierWeights(opponent, opponentCell);
    } else {
        AddPassingLaneWeights(opponentCell);
    }
}

void AIController::AddEvasionWeights(const Region& opponentRegion) {
    static constexpr int kWeights[] = {-15, -10, -5};  // by distance, in cells
    regions->AddRegionWeight(opponentRegion, kWeights[0]);
    for (const int radius : {1, 2}) {
        for (const Region* cell : regions->GetNeighbouringRegionsRing(opponentRegion, radius)) {
            // The ball carrier avoids opponents everywhere, the others only within their movement
            // area. A cell next to one opponent and two cells from another gets -10 - 5 = -15.
            AddWeight(*cell, ENEMYNEIGHBOUR_FLAG, hasBall || IsInMovementRange(*cell) ? kWeights[radius] : 0);
        }
    }
}

/// Adds weights to the cells where the footballer can stop the opponent who has the ball: the opponent's own cell, and
/// cells between the opponent and the footballer's own goalkeeper.
void AIController::AddCarrierWeights(const SoccerPlayer& carrier, const Region& carrierRegion) {
    constexpr int kNearColumns = 2, kOnTheWay = 50, kCarrier = 125, kInFront = 75;
    regions->SetFlag(carrierRegion, ENEMYWITHBALL_FLAG);
    const SoccerPlayer* goalkeeper = parentPlayer->ParentTeam()->Brankar();
    const bool isNear = regions->CheckFlag(carrierRegion, MOVESUBRANGE_FLAG) ||
                        std::abs(carrierRegion.x - currentRegion->x) <= kNearColumns;
    // A teammate has already locked the carrier's cell, so a second footballer nearby gets no
    // weights for him.
    if (IsLocked(carrierRegion) && isNear) return;
    if (!IsLocked(carrierRegion)) regions->AddRegionWeight(carrierRegion, isNear ? kCarrier : kOnTheWay);
    if (!goalkeeper) return;
    // A nearby footballer goes for the carrier himself, with 125 against 75 for the cell in front
    // of him. From farther away, the cells on the way to the goalkeeper get 50, so that he can cut
    // off the path.
    if (isNear) {
        const Heading heading = HeadingBetween(carrier.Position(), goalkeeper->Position());
        for (const Region* cell : regions->GetRegionsInDirection(carrierRegion, heading, 1)) {
            AddWeightIfFree(*cell, ENEMYFOV_FLAG, kInFront);
        }
    } else {
        for (const Region* cell : regions->Trajectory(carrierRegion, RegionAt(goalkeeper->Position()))) {
            AddWeightIfFree(*cell, ENEMYTOGOALIE_FLAG, kOnTheWay);
        }
    }
}

/// Adds weights to the cells between an opponent and the ball, so that the footballer blocks passes. The line of cells
/// is shifted by one column towards the footballer's own goal.
void AIController::AddPassingLaneWeights(const Region& opponentRegion) {
    constexpr int kWeight = 25;
    const auto goalSideOf = [&](const Region& cell) -> const Region& {
        // For a team on the left, column 20 becomes 19, and for one on the right 21. The clamp
        // keeps cells at the goal line inside the grid, so column 0 stays 0 for the left team.
        return regions->At(std::clamp(cell.x - forwardStep, 0, regions->NumRegionsX() - 1), cell.y);
    };
    for (const Region* cell : regions->Trajectory(goalSideOf(opponentRegion), goalSideOf(*ballRegion))) {
        AddWeightIfFree(*cell, ENEMYTOBALL_FLAG, kWeight);
    }
}

// ---- Goal ----

void AIController::AddGoalWeights() {
    constexpr int kRange = 8;
    if (!hasBall || goalDistance > kRange || !settings->useGoalRegions) return;
    const bool isLeft = side == FieldSide::Left;
    // The bonus increases as the footballer approaches the goal. For a team that defends the right half, it is only
    // added to the cell at the goal itself.
    const int closenessBonus = 5 * (kRange - goalDistance);
    // Three columns from the goal line, the bonus is 5 * (8 - 3) = 25, so a team on the left gets
    // 75, 70 and 65, starting at the goal.
    const std::array<int, 3> weights = isLeft
                                           ? std::array{50 + closenessBonus, 45 + closenessBonus, 40 + closenessBonus}
                                           : std::array{50 + closenessBonus, 5, 10};
    const RegionFactory& grid = *regions->Factory();
    for (const int index : isLeft ? grid.awayGoalRegionIndexes : grid.homeGoalRegionIndexes) {
        const Region& goal = regions->IndexToRegion(index, FieldSide::Left);
        for (int columnsBefore = 0; columnsBefore < 3; ++columnsBefore) {
            AddWeight(regions->At(goal.x - forwardStep * columnsBefore, goal.y), GOAL_FLAG,
                      weights[size_t(columnsBefore)]);
        }
    }
    AddGoalkeeperWeights();
}

// Lowers the goal weights around the goalkeeper, so that a shot aims past him. A goal cell with a
// weight of 50 drops to 25 if he is in it, and to 40 if he is next to it.
void AIController::AddGoalkeeperWeights() {
    constexpr int kSameCell = -25, kAdjacent = -10;
    const SoccerPlayer* goalkeeper = opposingTeam->Brankar();
    if (!goalkeeper) return;
    const Region& keeperCell = RegionAt(goalkeeper->Position());
    AddWeight(keeperCell, ENEMYGOALKEEPER_FLAG, kSameCell);
    for (const Region* cell : regions->GetNeighbouringRegionsRing(keeperCell, 1)) {
        if (!IsLocked(*cell)) AddWeight(*cell, ENEMYGOALKEEPER_FLAG, kAdjacent);
    }
}

// ---- Loose ball ----

void AIController::AddLooseBallWeights() {
    constexpr int kPassed = 50, kContested = 25, kPassReceiver = 25, kTrajectory = 50, kDestination = 75;
    const BallController& ball = *BallController::Instance();
    if (ball.HasOwner()) return;
    // An attacking footballer who is to receive a pass gets 50 + 25 = 75, which makes the ball's
    // destination worth 150. For a defending footballer, a passed ball gives no base weight.
    const int base = (isAttacking && ball.IsPassed()     ? kPassed
                      : !isAttacking && !ball.IsPassed() ? kContested
                                                         : 0) +
                     (parentPlayer->IsPasee() ? kPassReceiver : 0);
    const auto addWeight = [&](const Region& cell, uint32_t flag, int weight) {
        // A locked cell loses the base as well, so that the ball there is left to the teammate who
        // has the lock. The movement range isn't checked.
        AddWeight(cell, flag, IsLocked(cell) ? 0 : base + weight);
    };
    const Region& target = RegionAt(ball.Target());
    // In these cases the path ahead of the ball doesn't matter, and only its current cell gets a
    // weight.
    if (!ball.IsMoving() || ball.CanBeFocused() || target == *ballRegion) {
        return addWeight(*ballRegion, BALL_CURRENT, ball.IsMoving() ? kTrajectory : kDestination);
    }
    for (const Region* cell : regions->Trajectory(*ballRegion, target)) {
        const bool isLast = *cell == target;
        addWeight(*cell, isLast ? BALL_TARGET : BALL_TRAJECTORY, isLast ? kDestination : kTrajectory);
    }
}

}  // namespace Corvane::KeldarFootball::AI::v1
