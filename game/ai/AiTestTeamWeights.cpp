// Part of AiTestTeam: the weights of the grid cells.

#include "game/ai/AiTestTeam.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {

int Columns(const Region& a, const Region& b) { return std::abs(a.x - b.x); }
/// Chebyshev distance between two cells.
int Steps(const Region& a, const Region& b) { return std::max(Columns(a, b), std::abs(a.y - b.y)); }
/// Linear falloff: the weight at a distance of `steps` cells from the centre. Reaches about 0 one step beyond `radius`.
int Faded(int weight, int steps, int radius) { return weight - weight / (radius + 1) * steps; }

int ByRole(const SoccerPlayer& player, int defender, int midfielder, int attacker, int other) {
    switch (player.PositionType()) {
        case TeamPositionType::Defender:
            return defender;
        case TeamPositionType::Midfielder:
            return midfielder;
        case TeamPositionType::Attacker:
            return attacker;
        default:
            return other;
    }
}

}  // namespace

const Region& AiTestTeam::GoalCell(bool isLeftEnd) const {
    const RegionFactory* grid = regions->Factory();
    if (!grid) return Region::kInvalid;
    return regions->IndexToRegion(isLeftEnd ? grid->homeGoalRefPoint : grid->awayGoalRefPoint, FieldSide::Left);
}

int AiTestTeam::ColumnsToGoal(const Region& cell) const {
    return IsOnLeftSide() ? regions->NumRegionsX() - 1 - cell.x : cell.x;
}

void AiTestTeam::DoWeights() {
    if (!regions->Factory() || !game || !ball) return;
    UpdateThreats();
    marking.Update(tickTime);
    isGridUpToDate = false;
    OnRegionsChanged(this);
}

/// Updates the threat level of each opponent, which is higher the closer he is to this team's goal.
void AiTestTeam::UpdateThreats() {
    const Team* opponents = Opponents();
    if (!opponents) return;
    const float columns = float(regions->NumRegionsX());
    for (SoccerPlayer* opponent : FieldPlayers(opponents->Players())) {
        auto* opponentAi = opponent->As<AiTestPlayer>();
        const Region& cell = opponentAi ? regions->WorldPosToRegion(opponentAi->Position()) : Region::kInvalid;
        if (!cell.IsValid()) continue;
        const float depth = (columns - 1 - float(ColumnsToGoal(cell))) / columns;
        const int positionThreat = int(std::lrint(float(weights.maxThreat) * (1 - Clamp01(depth))));
        opponentAi->threatLevel = HasBall() ? 0 : positionThreat + (opponentAi->HasBall() ? weights.ballThreat : 0);
    }
}

class Regions* AiTestTeam::Regions() const {
    if (!std::exchange(isGridUpToDate, true)) WeighGrid();
    return regions;
}

void AiTestTeam::WeighGrid() const {
    regions->ClearAll();
    const Region& carrier =
        HasBall() && ball->HasOwner() ? regions->WorldPosToRegion(ball->Owner()->Position()) : Region::kInvalid;
    const bool isGoalNear = carrier.IsValid() && ColumnsToGoal(carrier) <= enemyGoalDistance;
    if (isGoalNear) WeighGoal(carrier);
    if (carrier.IsValid()) WeighGoalkeeper();
    WeighOpponents();
    for (const AiTestPlayer* teammate : OutfieldPlayers()) WeighTeammate(*teammate, carrier);
    if (isGoalNear) WeighLanes(carrier);
    WeighFreeBall();
    if (HasBall()) {
        regions->DistRegionWeights(AttackedGoalCell().x, distRegionMult, parentTeam->fieldSide, weights.freeNeighbour);
    }
    if (carrier.IsValid()) WeighPasses();
}

void AiTestTeam::WeighGoal(const Region& carrier) const {
    constexpr float kWeightPerColumn = 6;
    const float range = float(enemyGoalDistance);
    const float proximity = InverseLerp(range, 0, float(ColumnsToGoal(carrier)));
    int weight = weights.goal + int(std::lrint(std::sin(proximity * kPi / 2) * range * kWeightPerColumn));
    int rank = 0;
    for (const int index : AttackedGoalCells()) {
        if (rank++ % 2 == 1) weight -= weights.goalDecrease;
        const Region& cell = regions->IndexToRegion(index, FieldSide::Left);
        regions->AddRegionWeight(cell, weight);
        regions->SetFlag(cell, GOAL_FLAG);
    }
}

/// Adds a weight to the grid cells around `center`, decreasing with distance, and sets `flag` on them. Skips cells that
/// have one of the flags in `unlessFlags`.
void AiTestTeam::AddWeightAround(const Region& center, int weight, uint32_t flag, uint32_t unlessFlags) const {
    class Regions& grid = *regions;
    const int radius = neighbouringRegionsEnemy;
    for (const Region* cell : grid.GetNeighbouringRegions(center, radius)) {
        if (*cell == center || (grid.FlagsFor(*cell) & unlessFlags)) continue;
        grid.SetFlag(*cell, flag);
        grid.AddRegionWeight(*cell, Faded(weight, Steps(*cell, center), radius));
    }
}

void AiTestTeam::WeighGoalkeeper() const {
    const AiTestTeam* opponents = OpponentAI();
    const AIController* keeper = opponents ? opponents->GoalKeeper() : nullptr;
    if (!keeper) return;
    const Region& cell = regions->WorldPosToRegion(keeper->ParentPlayer()->Position());
    if (!cell.IsValid()) return;
    regions->SetFlag(cell, ENEMYON_FLAG | ENEMYGOALKEEPER_FLAG);
    regions->AddRegionWeight(cell, weights.goalkeeper);
    AddWeightAround(cell, weights.goalkeeper, ENEMYGOALKEEPER_FLAG, 0);
}

void AiTestTeam::WeighOpponents() const {
    const Team* opponents = Opponents();
    if (!opponents) return;
    for (const SoccerPlayer* opponent : FieldPlayers(opponents->Players())) {
        const Region& cell = regions->WorldPosToRegion(opponent->Position());
        if (!cell.IsValid()) continue;
        if (opponent->HasBall()) {
            regions->SetFlag(cell, ENEMYWITHBALL_FLAG);
            regions->AddRegionWeight(cell, weights.ball);
            continue;
        }
        const int weight =
            ByRole(*opponent, weights.enemyDefender, weights.enemyMidfielder, weights.enemyAttacker, weights.enemy);
        regions->SetFlag(cell, ENEMYON_FLAG);
        regions->AddRegionWeight(cell, weight);
        AddWeightAround(cell, weight, ENEMYNEIGHBOUR_FLAG, ENEMYGOALKEEPER_FLAG | ENEMYON_FLAG | ENEMYNEIGHBOUR_FLAG);
    }
}

/// Adds a teammate's weight to the grid cell he is in, and sets decreasing weights in the cells around it.
void AiTestTeam::WeighTeammate(const AiTestPlayer& teammate, const Region& carrier) const {
    constexpr int kCarrierWeight = -15, kMaxBoxDistance = 7;
    class Regions& grid = *regions;
    const Region& ownCell = grid.WorldPosToRegion(teammate.Position());
    if (!ownCell.IsValid()) return;
    const bool isCarrier = teammate.HasBall(), isDefender = teammate.PositionType() == TeamPositionType::Defender;
    const bool isCarrierKnown = carrier.IsValid();

    int weight = isCarrier ? kCarrierWeight
                           : ByRole(teammate, weights.teammateDefender, weights.teammateMidfielder,
                                    weights.teammateAttacker, weights.teammate);
    grid.SetFlag(ownCell, isCarrier ? TEAMWITHBALLON_FLAG : TEAMON_FLAG);
    if (!grid.CheckFlag(ownCell, GOAL_FLAG)) {
        if (grid.CheckFlag(ownCell, ENEMYON_FLAG)) weight += weights.enemyOnTeammate * (isDefender ? 2 : 1);
        grid.AddRegionWeight(ownCell, weight);
    }

    // In the box, prefer cells closer to the goal. Elsewhere, prefer cells closer to the carrier.
    const bool isInBox =
        !isCarrier && isCarrierKnown && Regions::IsInPenaltyArea(ownCell, Opposite(parentTeam->fieldSide));
    const Region& reference = isInBox ? AttackedGoalCell() : carrier;
    const int ownerDistance = Regions::Manhattan(ownCell, carrier);
    const int referenceDistance = isInBox ? Regions::Manhattan(ownCell, reference) - 1 : ownerDistance;
    const bool isTooClose =
        isCarrierKnown && glm::distance(ball->Owner()->Position(), teammate.Position()) <= teammateTooCloseDistance;
    const int radius = isCarrier ? 1 : neighbouringRegionsTeam - (isTooClose ? 1 : 0);

    for (const Region* cell : grid.GetNeighbouringRegions(ownCell, radius)) {
        if (*cell == ownCell || grid.CheckFlag(*cell, GOAL_FLAG)) continue;
        const int steps = Steps(*cell, ownCell);
        if (isCarrier) {
            grid.SetFlag(*cell, TEAMNEIGHBOURWITHBALL_FLAG);
            grid.SetRegionWeight(*cell, Faded(weight, steps, neighbouringRegionsTeam - 1));
            continue;
        }
        const bool isCloser = isCarrierKnown && Regions::Manhattan(*cell, reference) < referenceDistance;
        const int faded = Faded(weight, steps, neighbouringRegionsTeam);
        const bool isTaken = grid.FlagsFor(*cell) & (TEAMON_FLAG | TEAMNEIGHBOUR_FLAG);
        if (isTaken && cell->weight >= (isCloser ? weight : faded)) continue;

        const bool isInner =
            cell->y >= 3 && cell->y <= grid.NumRegionsY() - 4 && cell->x >= 1 && cell->x <= grid.NumRegionsX() - 2;
        const bool isAhead = isCarrierKnown && !isInBox && ownerDistance >= distanceFromBallOwner &&
                             ColumnsToGoal(*cell) < ColumnsToGoal(ownCell);
        const bool isHalved = steps == 2 && isInBox && ownerDistance < kMaxBoxDistance;
        grid.SetFlag(*cell, TEAMNEIGHBOUR_FLAG);
        grid.SetRegionWeight(*cell, isInner && (isAhead || isCloser) ? weight : isHalved ? faded / 2 : faded);
    }
}

/// Reduces the weight of grid cells in the goal if an opponent stands between them and the carrier.
void AiTestTeam::WeighLanes(const Region& carrier) const {
    constexpr int kCoveredPenalty = -20;
    for (const int index : AttackedGoalCells()) {
        const Region& goal = regions->IndexToRegion(index, FieldSide::Left);
        if (regions->CheckFlag(goal, ENEMYNEIGHBOUR_FLAG)) continue;
        const RegionList lane = regions->Trajectory(carrier, goal);
        const auto holdsOpponent = [&](const Region* cell) { return regions->CheckFlag(*cell, ENEMYON_FLAG); };
        if (std::none_of(lane.begin(), lane.end(), holdsOpponent)) continue;
        regions->SetFlag(goal, ENEMYFOV_FLAG);
        regions->AddRegionWeight(goal, kCoveredPenalty);
    }
}

void AiTestTeam::WeighFreeBall() const {
    constexpr int kOwnPassBonus = 50, kLooseBonus = 25, kAtRestBonus = 25;
    const Region& from = ball->HasOwner() ? Region::kInvalid : regions->WorldPosToRegion(ball->Position());
    if (!from.IsValid()) return;
    const int bonus = HasBall() == ball->IsPassed() ? (HasBall() ? kOwnPassBonus : kLooseBonus) : 0;
    const int weight = weights.ball + bonus;
    const Region& to = regions->WorldPosToRegion(ball->Target());
    if (!ball->IsMovingAI() || ball->CanBeFocused() || !to.IsValid() || to == from) {
        regions->SetFlag(from, BALL_CURRENT);
        regions->AddRegionWeight(from, weight + (ball->IsMovingAI() ? 0 : kAtRestBonus));
        return;
    }
    for (const Region* cell : regions->Trajectory(from, to)) {
        const bool isTarget = *cell == to;
        regions->SetFlag(*cell, isTarget ? BALL_TARGET : BALL_TRAJECTORY);
        regions->AddRegionWeight(*cell, weight + (isTarget ? kAtRestBonus : 0));
    }
}

}  // namespace Corvane::KeldarFootball::AI::v2
