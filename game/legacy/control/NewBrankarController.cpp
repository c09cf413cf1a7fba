#include "game/legacy/control/NewBrankarController.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v2 {

namespace {
const ComponentRegistration<NewBrankarController> kNewBrankarController;
}

std::string_view ChooseSaveState(const ShotSituation& shot) {
    const float quarterWidth = shot.goalWidth / 4, quarterHeight = shot.goalHeight / 4;
    const bool isHigh = shot.height > 2 * quarterHeight, isLow = shot.height <= quarterHeight;
    if (shot.isWrongHeight) return isHigh ? "dive_catch" : "master_catch";
    if (shot.distance > quarterWidth) return isHigh ? "master_catch" : isLow ? "dive_catch" : "medium_jump_catch";
    if (shot.height > 3 * quarterHeight) return shot.isWrongSide ? "dive_catch" : "catch_easy_jump";
    if (shot.distance > quarterWidth / 2) return "dive_catch";
    if (isLow) return shot.isWrongSide ? "master_catch" : "zdvihnutie_lopty";
    return shot.isWrongSide ? "dive_catch" : "easycatch";
}

void NewBrankarController::BallOwnerChanged(BallOwner* owner) {
    const Stadium* stadium = Stadium::Instance();
    const Team* team = player->ParentTeam();
    if (!owner || IsTeamMate(owner)) return;
    if (stadium && team && !stadium->IsInPenaltyArea(owner->Position(), team->fieldSide)) return;
    if (HasFocusPoint()) activity = Activity::GuardGoal;
    AddTarget();
}

void NewBrankarController::DoVybeh(int animationNumber) {
    const MatchRules* match = MatchRules::Instance();
    if (match && !match->IsPlaying()) return;
    animator->SetInt("gkVybehNum", animationNumber);
    StartAction("gkVybeh");
}

// ---- Shots ----

bool NewBrankarController::ShouldIgnoreShot(const ShotPrediction& shot) const {
    constexpr float kMinDistance = 2;
    const BallController* ball = BallController::Instance();
    const Stadium* stadium = Stadium::Instance();
    const Team* team = player->ParentTeam();
    if (shot.isPrepare || completeUpdateBlock || IsWaitingForDiveInput() || !ball || !Goal()) return true;
    if (!shot.isGoal && (!shot.cezBranu || !GameBase::Instance())) return true;
    if (shot.canMiss && ball->HasOwner()) return true;
    if (stadium && team && !stadium->IsWithinPenalty(Position(), team->fieldSide)) return true;
    return glm::distance(ball->Position(), Position()) < kMinDistance;
}

void NewBrankarController::SetFocusPoint(const ShotPrediction& shot) {
    if (ShouldIgnoreShot(shot)) return;
    if (shot.cezBranu) RemoveTarget();
    if (IsSavePendingOrPlaying() || animator->GetBool("gkVybeh")) return;
    if (!shot.canMiss) ResetRotation();
    if (shot.cezBranu) activity = Activity::SaveShot;
    ClearTarget();
    focusPointRaw = shot.point;
    RespondToShot(shot);
    MatchRules* match = MatchRules::Instance();
    if (match && match->IsPratciseShootoutTutorialDefend()) match->SetPratciseShootoutTutorialHand(false, false);
}

NewBrankarController::Mistake NewBrankarController::RollForMistake() const {
    constexpr int kPenaltyMistakeChance = 50, kShootoutMistakeChance = 65;  // in percent
    if (!IsFacingPenalty()) return {.isWrongHeight = IsOpenPlay() && RollForOpenPlayMistake()};
    const MatchRules* match = MatchRules::Instance();
    const int chance = match && match->isPenaltyShootout ? kShootoutMistakeChance : kPenaltyMistakeChance;
    const bool isWrong = GetWorld().random.Range(0, 100) < chance;
    const bool isMirrored = GetWorld().random.Range(0, 100) < chance;
    if (match && match->IsPratciseShootoutTutorialAttack()) return {true, true};
    return {isWrong, isMirrored};
}

void NewBrankarController::RespondToShot(const ShotPrediction& shot) {
    const Branka& goal = *Goal();
    const float distance = std::abs(shot.point.z - Position().z);
    const bool toLeft = IsOnKeepersLeft(shot.point);
    if (!shot.isGoal && (distance > goal.Width() || shot.point.y > 1.5f * goal.Height())) {
        if (IsFacingPenalty()) WatchShotGoWide(toLeft);
        return;
    }
    const Mistake mistake = shot.canMiss ? RollForMistake() : Mistake();
    const LegacySave* save = FindSave(ChooseSaveState({.distance = distance,
                                                       .height = shot.point.y,
                                                       .goalWidth = goal.Width(),
                                                       .goalHeight = goal.Height(),
                                                       .isWrongHeight = mistake.isWrongHeight,
                                                       .isWrongSide = mistake.isWrongSide}));
    if (!save) return;
    const bool isFullDive = mistake.isWrongSide && !mistake.isWrongHeight && save->maxDistance > 0;
    const float reach = isFullDive ? save->maxDistance : distance;
    if (IsFacingPenalty()) return PlaySave(save, toLeft != mistake.isWrongSide, reach);
    ScheduleSave(save, toLeft, reach, shot);
}

/// Plays a save along the goal line. In open play, first turns the goalkeeper sideways to the ball.
void NewBrankarController::PlaySave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance) {
    LegacyGoalkeeperController::PlaySave(save, toKeepersLeft, sidewaysDistance);
    saveMotionAxis = kForward;
    const Vec3 toShot = Flat(focusPointRaw - Position());
    if (IsFacingPenalty() || !HasFocusPoint() || glm::length(toShot) <= 1) return;
    const Vec3 right = Normalized(toShot) * (toKeepersLeft ? -1.0f : 1.0f);
    SetRotation(Yaw(glm::cross(right, kUp)));
}

// ---- Dives by the player ----

void NewBrankarController::StartManualDive(bool toScreenRight) {
    if (!IsIdleFull() && !animationState.IsInState("gkStrafe")) return;
    if (IsSavePendingOrPlaying() || HasBall()) return;
    const float stickTilt = std::abs(strafeDirection.x);
    const LegacySave* save = FindSave(stickTilt > 0.5f ? "master_catch" : "dive_catch");
    if (save)
        PlaySave(save, toScreenRight, std::max(stickTilt, 1.0f) * (save->maxDistance > 0 ? save->maxDistance : 1));
}

}  // namespace Corvane::KeldarFootball::Player::v2
