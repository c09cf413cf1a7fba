/*
 * Turns the cell that AIController has chosen into an action of the footballer. GiveNextRegion
 * stores the cell and marks it as new, and Tick then passes it once to AIv1, which tries the
 * possible actions in order until one succeeds. The same cell can mean a shot, a pass, a tackle or
 * a run, depending on the flags that the weight functions left on the grid. These flags date from
 * the last update, so some actions check current positions again.
 */
#include "game/legacy/ai/RegionPlayer.h"

#include "game/legacy/ai/AIController.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameSettings.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/regions/RegionFactory.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v1 {

namespace {

const ComponentRegistration<RegionPlayer> kRegionPlayer;

const Team* OpponentsOf(const SoccerPlayer& player) { return GameBase::Instance()->OtherTeam(player.ParentTeam()); }

}  // namespace

void RegionPlayer::OnCreate() {
    SoccerPlayer::OnCreate();
    if (!GetObject().Get<AIController>()) GetObject().Add<AIController>();
}

void RegionPlayer::StartPlaying() {
    isNextRegionNew = false;
    nextRegion = &RegionByPos();
    SoccerPlayer::StartPlaying();
}

void RegionPlayer::ResetPosition(std::optional<float> teamLerp) {
    isNextRegionNew = false;
    SoccerPlayer::ResetPosition(teamLerp);
}

// ---- Assigned cell ----

bool RegionPlayer::IsAlreadyAt(const Region& region) const {
    const BallController& gameBall = *BallController::Instance();
    if (!nextRegion || region != *nextRegion || region != RegionByPos()) return false;
    // While the opponents have the ball, or a loose ball lies in this cell, he doesn't count as
    // having arrived. The cell is then assigned anew and AIv1 runs again, which lets him tackle or
    // go for the ball.
    return gameBall.HasOwner() ? parentTeam->HasBall() : region != RegionByPosition(gameBall.Position());
}

const Region& RegionPlayer::RegionByPosition(Vec3 position) const {
    const RegionFactory* grid = Regions()->Factory();
    if (!grid) return Region::kInvalid;
    const Vec3 first = grid->RegionToWorldPos(0, 0);
    const Vec3 last = grid->RegionToWorldPos(float(grid->numRegionsX - 1), float(grid->numRegionsY - 1));
    // Positions beyond the grid are moved to its edge, so they still give a cell. The clamp needs
    // `first` to be no greater than `last` in each component.
    return Regions()->WorldPosToRegion(glm::clamp(Flat(position), Flat(first), Flat(last)));
}

void RegionPlayer::GiveNextRegion(const Region& region) {
    if (IsPlayerControlled() || IsLocked() || IsPasee()) return;
    if (!IsAlreadyAt(region)) {
        nextRegion = &region;
        isNextRegionNew = true;
    } else if (!controller->IsMoving() && !HasBall()) {
        controller->TurnGraduallyTowards(AtStandingHeight(BallController::Instance()->Position()));
    }
}

void RegionPlayer::Tick(float dt) {
    SoccerPlayer::Tick(dt);
    if (!MatchRules::IsStopped() && !IsPlayerControlled() && !IsLocked()) AIv1();
}

// ---- Responses ----

bool RegionPlayer::IsFacing(Vec3 point, float minCosine) const {
    // With both vectors of length 1, the dot product is the cosine of the angle between them. A
    // minCosine of 0.8 permits about 37 degrees to either side, and 0.1 about 84.
    return glm::dot(Normalized(Flat(point - Position())), Forward()) >= minCosine;
}

bool RegionPlayer::IsUnderPressure() const {
    constexpr float kAhead = 0.25f;
    const Region& here = RegionByPos();
    if (!Regions()->CheckFlag(here, ENEMYON_FLAG)) return false;
    for (const SoccerPlayer* opponent : OpponentsOf(*this)->Players()) {
        if (!opponent || opponent->IsGoalkeeper() || RegionByPosition(opponent->Position()) != here) continue;
        // The first opponent found in the cell decides. He only counts as pressure if he is within
        // about 75 degrees of the direction the footballer faces.
        return IsFacing(opponent->Position(), kAhead);
    }
    return true;  // the cell's flag is older than the opponents' current positions
}

void RegionPlayer::AIv1() {
    constexpr int kFailedWeight = -10, kClears = 2;
    const MatchRules* match = MatchRules::Instance();
    if (IsPasee() || !isNextRegionNew || !match || !match->gameSettings) return;
    // Reset before acting, so that an assigned cell is tried once and not on every tick.
    // GiveNextRegion sets the flag together with nextRegion, which is why the pointer can be used
    // below.
    isNextRegionNew = false;
    const Region& cell = *nextRegion;
    const GameSettings& allowed = *match->gameSettings;

    const ShotAttempt shot = HasBall() ? TryShot(cell, allowed) : ShotAttempt::None;
    if (shot == ShotAttempt::Taken) return;
    if (HasBall() ? TryShortPass(cell, allowed) : TryTackle(cell, allowed)) return;
    // A footballer who is turning towards the goal may still pass or run instead. If he does
    // neither, the turn counts as success and the cell gets no penalty.
    if (TryThroughBall(cell, allowed) || TryRun(cell, allowed) || shot == ShotAttempt::TurningToGoal) return;
    // None of the attempts worked. The negative offset makes the cell less attractive, so that he
    // is less likely to be sent there again at once.
    Regions()->AddOffset(cell, kFailedWeight, kClears);
    if (controller->IsMoving()) StopMovement();
}

RegionPlayer::ShotAttempt RegionPlayer::TryShot(const Region& region, const GameSettings& settings) {
    constexpr float kPower = 0.7f, kAhead = 0.15f;
    const FieldSide side = parentTeam->fieldSide;
    if (!settings.allowShooting || !controller->CanShoot()) return ShotAttempt::None;
    if (!Regions::IsInGoalRange(region, side) || !Regions()->IsAwayGoal(*parentTeam, region) || IsUnderPressure()) {
        return ShotAttempt::None;
    }
    const RegionList trajectory = Regions()->Trajectory(RegionByPos(), region);
    if (!trajectory.empty() && Regions()->CheckFlag(trajectory[0], ENEMYON_FLAG)) return ShotAttempt::None;

    const float forward = side == FieldSide::Left ? 1.0f : -1.0f;
    // The target is one cell width past the centre of the goal cell, in the direction of play. The
    // sign turns it round for a team on the right.
    const Vec3 aim = RegionCenter(region) + kRight * (forward * Regions()->Factory()->RegionWidth());
    if (!IsFacing(aim, kAhead)) {
        RunTo(aim);
        return ShotAttempt::TurningToGoal;
    }
    SetShotPower(kPower);
    ShootBall(aim);
    return ShotAttempt::Taken;
}

/// Passes to a teammate in `region`. Returns false if that isn't possible.
bool RegionPlayer::TryShortPass(const Region& region, const GameSettings& settings) {
    constexpr float kAhead = 0.4f;
    if (!settings.allowShortPass || !controller->CanPass() || !Regions()->CheckFlag(region, TEAMON_FLAG)) return false;
    const Region& here = RegionByPos();
    const auto isInRange = [&](int cells) {
        return float(cells) > settings.shortPassMinRange && float(cells) < settings.shortPassMaxRange;
    };
    if (settings.useShortPassMaxRange &&
        !(isInRange(std::abs(region.x - here.x)) && isInRange(std::abs(region.y - here.y)))) {
        return false;
    }
    if (!IsFacing(RegionCenter(region), kAhead)) return false;
    // TEAMON_FLAG is only as recent as the last weights, so a teammate must still be in the cell
    // now. The first suitable one in the list gets the ball.
    for (SoccerPlayer* teammate : parentTeam->Players()) {
        if (!teammate || teammate == this || teammate->IsGoalkeeper() || teammate->Controller()->IsMoving()) continue;
        if (RegionByPosition(teammate->Position()) != region) continue;
        PassBall(teammate);
        return true;
    }
    return false;
}

bool RegionPlayer::TryTackle(const Region& region, const GameSettings& settings) {
    constexpr int kHesitationChance = 50;  // in percent
    constexpr float kAhead = 0.8f;         // cosine; the footballer can't reach opponents beside him
    if (!settings.allowTackle || !controller->CanTackle()) return false;
    if (!Regions()->CheckFlag(region, ENEMYWITHBALL_FLAG)) return false;
    const BallController& gameBall = *BallController::Instance();
    auto* owner = dynamic_cast<SoccerPlayer*>(gameBall.Owner());
    if (!owner || (owner->IsGoalkeeper() && owner->BallInHands())) return false;
    if (Team::IsSameTeam(owner->ParentTeam(), parentTeam) || !owner->CanBeTackled()) return false;
    // Hesitating doesn't end his turn: AIv1 goes on to TryRun, so he may still approach the cell.
    if (GetWorld().random.Range(0, 100) <= kHesitationChance) return false;
    const float distance = glm::distance(Flat(gameBall.Position()), Flat(Position()));
    if (distance > Regions()->Factory()->TackleSafeDistance()) return false;
    if (IsFacing(owner->Position(), kAhead)) {
        tackleTarget = owner;
        TacklePlayer(false);
    } else {
        // This also counts as success, so AIv1 doesn't replace it with a run to the centre of the
        // cell.
        RunTo(AtStandingHeight(owner->Position()));
    }
    return true;
}

/// Passes into the space ahead of a teammate, given by `region`. If the footballer doesn't face `region`, he runs
/// towards it instead. Returns false if such a pass isn't possible.
bool RegionPlayer::TryThroughBall(const Region& region, const GameSettings& settings) {
    constexpr float kAhead = 0.1f;
    if (!HasBall() || !settings.allowDirectPass || !controller->CanPass()) return false;
    if (!Regions()->CheckFlag(region, TEAMFOV_FLAG) || IsUnderPressure()) return false;
    const Vec3 point = RegionCenter(region);
    if (IsFacing(point, kAhead)) {
        PassBall(point);
    } else {
        RunTo(point);
    }
    return true;
}

/// Makes the footballer run to `region`, or directly to a loose ball in that cell. Returns false if he may not run
/// there.
bool RegionPlayer::TryRun(const Region& region, const GameSettings& settings) {
    // The chosen cell can lie outside the movement area, for example if it is a teammate's cell
    // that was weighted as a pass target. If the pass fails, he must not run there himself.
    if (!settings.allowMovement || !Regions()->CheckFlag(region, MOVERANGE_FLAG)) return false;
    const BallController& gameBall = *BallController::Instance();
    const bool isForBall = !gameBall.HasOwner() && region == RegionByPosition(gameBall.Position());
    RunTo(isForBall ? AtStandingHeight(gameBall.Position()) : RegionCenter(region));
    return true;
}

}  // namespace Corvane::KeldarFootball::AI::v1
