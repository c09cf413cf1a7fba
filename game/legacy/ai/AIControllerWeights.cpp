// Part of AIController: the weights of the cells, for first-generation footballers.

#include "game/legacy/ai/AI.h"
#include "game/legacy/ai/AIController.h"
#include "game/legacy/ai/FormationLines.h"
#include "game/legacy/ai/RegionPlayer.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {
constexpr int kNearGoal = 7;  // in columns from a goal line
}

void AIController::Weigh(const Region& region, uint32_t flag, int weight) {
    regions->SetFlag(region, flag);
    regions->AddRegionWeight(region, weight);
}
void AIController::Attract(const Region& region, uint32_t flag, int weight) {
    Weigh(region, flag, IsInRange(region) && !IsLocked(region) ? weight : 0);
}

// ---- Movement area ----

void AIController::WeighMovementArea() {
    constexpr int kStepsWithBall = 4;
    const int upper = GetFormationUpperY(*parentPlayer, !isAttacking);
    const int lower = GetFormationLowerY(*parentPlayer, !isAttacking);
    const int offside =
        isAttacking && !hasBall ? OffsideLineX(*parentPlayer, *opponents) : std::numeric_limits<int>::max();
    const bool isNearGoal = column <= kNearGoal;
    const int ahead = (isAttacking ? 50 : 25) + (isNearGoal ? 25 : 0), behind = isNearGoal ? 0 : 25;
    const int way = isAttacking ? forward : -forward;
    for (const Region* cell : regions->GetRegionArea(*parentPlayer->MoveAreaStart(), *parentPlayer->MoveAreaEnd())) {
        const int steps = cell->x - current->x, there = ColumnOf(*cell);
        if (hasBall && std::abs(steps) > kStepsWithBall) continue;
        if (there >= upper || there <= lower || there > offside) continue;
        Weigh(*cell, MOVERANGE_FLAG, !settings->useMovementBoundaryRegions ? 0 : steps * way >= 0 ? ahead : behind);
    }
}

void AIController::WeighPlaceInFormation() {
    constexpr int kRadius = 3, kWeight = 25;
    const Region& place = isAttacking ? *parentPlayer->AttackRegion() : *parentPlayer->DefenseRegion();
    for (const Region* cell : regions->GetNeighbouringRegions(place, kRadius)) {
        if (IsInRange(*cell)) Weigh(*cell, MOVESUBRANGE_FLAG, kWeight);
    }
}

// ---- Teammates ----

void AIController::WeighTeammate(const SoccerPlayer& mate) {
    constexpr int kPass = 50, kRisk = -25, kTaken = -15, kCrowded = -10;
    const Region& at = CellOf(mate.Position());
    if (hasBall) {
        const int bonus = column <= kNearGoal && ColumnOf(at) <= kNearGoal ? kRisk : 0;
        Weigh(at, TEAMON_FLAG, kPass + bonus);
        if (regions->CheckFlag(at, MY_FOV)) WeighLane(mate, at, bonus);
        return;
    }
    Weigh(at, TEAMON_FLAG, IsInRange(at) ? kTaken : 0);
    for (const Region* cell : regions->GetNeighbouringRegionsRing(at, 1)) {
        Weigh(*cell, TEAMNEIGHBOUR_FLAG, IsInRange(*cell) ? kCrowded : 0);
    }
}

/// Weights the cells ahead of a teammate as targets for a through ball. The longer the pass, the further ahead the best
/// cell.
void AIController::WeighLane(const SoccerPlayer& mate, const Region& at, int bonus) {
    constexpr int kLane = 75, kFitting = 10;
    const SoccerPlayer* goalkeeper = opponents->Brankar();
    if (!goalkeeper || !mate.MoveAreaStart() || !mate.MoveAreaEnd()) return;
    const Region &start = *mate.MoveAreaStart(), &end = *mate.MoveAreaEnd();
    const auto isBetween = [](int value, int a, int b) { return value >= std::min(a, b) && value <= std::max(a, b); };
    const int pass = Regions::Manhattan(*current, at);
    const auto fits = [pass](int lead) {
        return lead >= 4 ? pass >= 8 : lead == 3 ? pass >= 4 && pass <= 7 : pass <= 3;
    };
    const Heading heading = HeadingTo(mate.Position(), goalkeeper->Position());
    for (const Region* cell : regions->GetRegionsInDirection(at, heading, {5, 1})) {
        if (!isBetween(cell->x, start.x, end.x) || !isBetween(cell->y, start.y, end.y)) continue;
        Weigh(*cell, TEAMFOV_FLAG, kLane + bonus + (fits(std::abs(cell->x - at.x)) ? kFitting : 0));
    }
}

// ---- Opponents ----

void AIController::WeighOpponent(const SoccerPlayer& opponent) {
    const Region& at = CellOf(opponent.Position());
    if (opponent.IsGoalkeeper() && (!opponent.HasBall() || opponent.BallInHands())) return;
    if (!hasBall && !IsInRange(at)) return;
    regions->SetFlag(at, ENEMYON_FLAG);
    if (teamHasBall && isAttacking) {
        KeepAwayFrom(at);
    } else if (opponent.HasBall()) {
        GoForCarrier(opponent, at);
    } else {
        CutOffFromBall(at);
    }
}

void AIController::KeepAwayFrom(const Region& opponent) {
    static constexpr int kWeights[] = {-15, -10, -5};  // by distance
    regions->AddRegionWeight(opponent, kWeights[0]);
    for (const int radius : {1, 2}) {
        for (const Region* cell : regions->GetNeighbouringRegionsRing(opponent, radius)) {
            Weigh(*cell, ENEMYNEIGHBOUR_FLAG, hasBall || IsInRange(*cell) ? kWeights[radius] : 0);
        }
    }
}

/// Weights the cells for winning the ball: from a distance between the carrier and the goal, from close up at the
/// carrier.
void AIController::GoForCarrier(const SoccerPlayer& carrier, const Region& at) {
    constexpr int kFar = 2, kWay = 50, kCarrier = 125, kBeforeHim = 75;
    regions->SetFlag(at, ENEMYWITHBALL_FLAG);
    const SoccerPlayer* goalkeeper = parentPlayer->ParentTeam()->Brankar();
    const bool isNear = regions->CheckFlag(at, MOVESUBRANGE_FLAG) || std::abs(at.x - current->x) <= kFar;
    if (IsLocked(at) && isNear) return;
    if (!IsLocked(at)) regions->AddRegionWeight(at, isNear ? kCarrier : kWay);
    if (!goalkeeper) return;
    if (isNear) {
        const Heading heading = HeadingTo(carrier.Position(), goalkeeper->Position());
        for (const Region* cell : regions->GetRegionsInDirection(at, heading, 1)) {
            Attract(*cell, ENEMYFOV_FLAG, kBeforeHim);
        }
    } else {
        for (const Region* cell : regions->Trajectory(at, CellOf(goalkeeper->Position()))) {
            Attract(*cell, ENEMYTOGOALIE_FLAG, kWay);
        }
    }
}

/// Weights the cells on the line between an opponent and the ball, shifted towards his own goal.
void AIController::CutOffFromBall(const Region& opponent) {
    constexpr int kWeight = 25;
    const auto goalSideOf = [&](const Region& cell) -> const Region& {
        return regions->At(std::clamp(cell.x - forward, 0, regions->NumRegionsX() - 1), cell.y);
    };
    for (const Region* cell : regions->Trajectory(goalSideOf(opponent), goalSideOf(*ballCell))) {
        Attract(*cell, ENEMYTOBALL_FLAG, kWeight);
    }
}

// ---- Goal ----

void AIController::WeighGoal() {
    constexpr int kRange = 8;
    if (!hasBall || goalDistance > kRange || !settings->useGoalRegions) return;
    const bool isLeft = side == FieldSide::Left;
    // The weights of a goal cell and the two in front of it. Teams in the right half strongly prefer the goal cell
    // itself.
    const int nearness = 5 * (kRange - goalDistance);
    const std::array<int, 3> weights =
        isLeft ? std::array{50 + nearness, 45 + nearness, 40 + nearness} : std::array{50 + nearness, 5, 10};
    const RegionFactory& grid = *regions->Factory();
    for (const int index : isLeft ? grid.awayGoalRegionIndexes : grid.homeGoalRegionIndexes) {
        const Region& goal = regions->IndexToRegion(index, FieldSide::Left);
        for (int before = 0; before < 3; ++before) {
            Weigh(regions->At(goal.x - forward * before, goal.y), GOAL_FLAG, weights[size_t(before)]);
        }
    }
    WeighGoalkeeper();
}

void AIController::WeighGoalkeeper() {
    constexpr int kOnHim = -25, kBesideHim = -10;
    const SoccerPlayer* goalkeeper = opponents->Brankar();
    if (!goalkeeper) return;
    const Region& at = CellOf(goalkeeper->Position());
    Weigh(at, ENEMYGOALKEEPER_FLAG, kOnHim);
    for (const Region* cell : regions->GetNeighbouringRegionsRing(at, 1)) {
        if (!IsLocked(*cell)) Weigh(*cell, ENEMYGOALKEEPER_FLAG, kBesideHim);
    }
}

// ---- Loose ball ----

void AIController::WeighFreeBall() {
    constexpr int kPassed = 50, kToWin = 25, kForHim = 25, kOnItsWay = 50, kInReach = 75;
    const BallController& ball = *BallController::Instance();
    if (ball.HasOwner()) return;
    const int base = (isAttacking && ball.IsPassed()     ? kPassed
                      : !isAttacking && !ball.IsPassed() ? kToWin
                                                         : 0) +
                     (parentPlayer->IsPasee() ? kForHim : 0);
    const auto weigh = [&](const Region& cell, uint32_t flag, int weight) {
        Weigh(cell, flag, IsLocked(cell) ? 0 : base + weight);
    };
    const Region& target = CellOf(ball.Target());
    if (!ball.IsMoving() || ball.CanBeFocused() || target == *ballCell) {
        return weigh(*ballCell, BALL_CURRENT, ball.IsMoving() ? kOnItsWay : kInReach);
    }
    for (const Region* cell : regions->Trajectory(*ballCell, target)) {
        const bool isLast = *cell == target;
        weigh(*cell, isLast ? BALL_TARGET : BALL_TRAJECTORY, isLast ? kInReach : kOnItsWay);
    }
}

}  // namespace Corvane::KeldarFootball::AI::v1
