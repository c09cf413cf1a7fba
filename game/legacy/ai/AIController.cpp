/*
 * Decides where one footballer should go, in two steps. DoWeights takes a snapshot of the match,
 * lets the weight functions put flags and weights on the grid, and keeps the best cell.
 * DoUsingWeights then hands that cell to the RegionPlayer. SetSettings must have found settings
 * for the role before, or no cell is chosen. The steps of an update share the snapshot and the
 * grid, so their order matters.
 */
#include "game/legacy/ai/AIController.h"

#include "game/legacy/ai/AI.h"
#include "game/legacy/ai/RegionPlayer.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {
const ComponentRegistration<AIController> kAIController;
}

void AIController::OnCreate() {
    parentPlayer = GetObject().Get<RegionPlayer>();
    regions = GetObject().Get<class Regions>();
}

void AIController::SetSettings(const AI& ai) {
    const FormationPosition* slot = parentPlayer->GetFormationPosition();
    const PlayerRole role = slot ? slot->role : PlayerRole();
    // The pointer leads into `ai`, which must therefore outlive its use here and keep its settings
    // list unchanged.
    settings = ai.GetSettingsForPosition(role.position, role.side);
    numBestRegions = std::max(ai.numBestRegions, 3);
    bestRegions.reserve(size_t(numBestRegions));
}

int AIController::DistanceToBall() const {
    if (parentPlayer->HasBall()) return 0;
    return Regions::Manhattan(RegionAt(BallController::Instance()->Position()), parentPlayer->RegionByPos());
}

// ---- Update ----

void AIController::DoWeights(const Marks* markedRegions) {
    const GameBase* game = GameBase::Instance();
    if (!game || !game->IsPlaying() || parentPlayer->IsGoalkeeper()) return;
    regions->ClearAll();
    bestRegions.clear();
    bestRegion = nullptr;
    if (!settings) return;

    marks = markedRegions;
    opposingTeam = game->OtherTeam(parentPlayer->ParentTeam());
    CaptureMatchState();
    // The movement area comes first because it sets MOVERANGE_FLAG, which several later functions
    // check. AddFormationPositionWeights sets MOVESUBRANGE_FLAG, which AddCarrierWeights needs to
    // tell whether an opponent with the ball is near.
    AddMovementAreaWeights();
    AddFormationPositionWeights();
    for (const SoccerPlayer* teammate : parentPlayer->ParentTeam()->Players()) {
        if (teammate && teammate != parentPlayer && !teammate->IsGoalkeeper()) AddTeammateWeights(*teammate);
    }
    for (const SoccerPlayer* opponent : opposingTeam->Players()) {
        if (opponent) AddOpponentWeights(*opponent);
    }
    AddGoalWeights();
    AddLooseBallWeights();
    ChooseRegion();
    marks = nullptr;
}

void AIController::DoUsingWeights() {
    if (bestRegion) parentPlayer->GiveNextRegion(*bestRegion);
}

void AIController::CaptureMatchState() {
    constexpr int kViewDistance = 10;
    const Team& team = *parentPlayer->ParentTeam();
    // `side` has to be set before the first call of ColumnOf, which counts columns from that side.
    // ComputeIsAttacking comes after the ball fields for the same reason.
    side = team.fieldSide;
    forwardStep = side == FieldSide::Left ? 1 : -1;
    currentRegion = &RegionAt(parentPlayer->Position());
    ballRegion = &RegionAt(BallController::Instance()->Position());
    currentColumn = ColumnOf(*currentRegion);
    goalDistance = regions->NumRegionsX() - 1 - currentColumn;
    hasBall = parentPlayer->HasBall();
    teamHasBall = team.HasBall();
    isAttacking = ComputeIsAttacking();
    const Heading heading = Regions::AngleToHeading(parentPlayer->GetObject().Heading());
    for (const Region* cell : regions->GetRegionsInDirection(*currentRegion, heading, kViewDistance)) {
        regions->SetFlag(*cell, MY_FOV);
    }
}

/// Whether the footballer's team counts as attacking, which depends on where the ball is and who has it. A team whose
/// goalkeeper has the ball only counts as attacking while he holds it in his hands.
bool AIController::ComputeIsAttacking() const {
    constexpr int kOwnThird = 13, kLastThird = 28;  // last column of the team's own third, and of the middle third
    if (hasBall) return true;
    const BallOwner* owner = BallController::Instance()->Owner();
    // True if the team's own goalkeeper holds the ball in his hands, or if the opponents'
    // goalkeeper has it at his feet.
    if (owner && owner->Type() == FieldObjectType::Goalkeeper) return owner->BallInHands() == teamHasBall;
    // With the ball in column 20, the team only attacks if it has the ball. From column 29 on, it
    // attacks even without the ball.
    return ColumnOf(*ballRegion) > kLastThird || (ColumnOf(*ballRegion) > kOwnThird && teamHasBall);
}

/// Chooses the cell with the highest weight. Ties are broken at random.
void AIController::ChooseRegion() {
    const RegionFactory& grid = *regions->Factory();
    const bool isAwayGoal = isAttacking == (side == FieldSide::Left);
    // The reference is the opponents' goal for an attacking team and its own goal for a defending
    // one. For a team on the right, the home goal is the one to attack.
    const int goalIndex = isAwayGoal ? grid.awayGoalRefPoint : grid.homeGoalRefPoint;
    const glm::ivec2 reference{regions->IndexToRegion(goalIndex, FieldSide::Left).x, currentRegion->y};
    const RegionList best = regions->GetBestRegions(numBestRegions, reference, hasBall, isAttacking, side);
    if (best.empty()) return;
    bestRegions.assign(best.begin(), best.end());
    // Relies on the heaviest cells coming first. Weights of 80, 80 and 75 give a tieCount of 2, so
    // the third cell is left out of the draw.
    int tieCount = 1;
    while (tieCount < std::min(best.size(), 3) && best[tieCount].weight == best[0].weight) ++tieCount;
    bestRegion = &best[tieCount > 1 ? GetWorld().random.Range(0, tieCount) : 0];
}

// ---- Positions ----

const Region& AIController::RegionAt(Vec3 position) const { return parentPlayer->RegionByPosition(position); }

Heading AIController::HeadingBetween(Vec3 from, Vec3 to) { return Regions::AngleToHeading(Yaw(to - from)); }

}  // namespace Corvane::KeldarFootball::AI::v1
