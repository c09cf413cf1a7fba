#include "game/legacy/control/LegacyGoalkeeperController.h"

#include "engine/physics/Collider.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player {

void LegacySave::Describe(Engine::Type<LegacySave>& type) {
    type.Fields<&LegacySave::state, &LegacySave::number, &LegacySave::baseDistanceUnit, &LegacySave::maxDistance>();
    type.Field("body", &LegacySave::collider).MarkOptional();
}

void LegacyGoalkeeperController::Describe(Engine::Type<LegacyGoalkeeperController>& type) {
    type.Base<GoalkeeperBase>();
    type.Fields<&LegacyGoalkeeperController::saves, &LegacyGoalkeeperController::hitChanceCurve,
                &LegacyGoalkeeperController::defaultCollider>();
    type.Action("Zakrok", &LegacyGoalkeeperController::Zakrok);
    type.RequireActions({"JoggingTickStart", "JoggingTickEnd", "PassingBall", "ShootingDoneEvent", "PenaltyDoneEvent",
                         "Dummy", "PassHands", "ShootHands", "Zakrok"});
}

// ---- Lifecycle ----

void LegacyGoalkeeperController::OnCreate() {
    PlayerController::OnCreate();
    for (LegacySave& save : saves) {
        save.rightState = HashName(save.state);
        save.leftState = HashName(save.state + " L");
    }
    SetSaveCollider(nullptr, false);
}

void LegacyGoalkeeperController::UpdateBehaviour() {
    UpdateHoldTimer();
    if (HasFocus() && ShouldLoseFocus()) return RemoveTarget();
    if (HasFocusPoint() && IsShotOver()) activity = Activity::GuardGoal;
    if (!IsPlayerControlled() && IsIdleFull() && IsBallInOwnPenaltyArea()) AddTarget();
}

bool LegacyGoalkeeperController::IsShotOver() const {
    const MatchRules* match = MatchRules::Instance();
    const BallController* ball = BallController::Instance();
    return (match && !match->IsPlaying() && !IsFacingPenalty()) || (ball && ball->HasOwner());
}

void LegacyGoalkeeperController::CancelSave() {
    GoalkeeperBase::CancelSave();
    if (!animator) return;
    for (const char* block : {"gkVybeh", "zakrok"}) animator->ResetTrigger(block);
}

bool LegacyGoalkeeperController::IsOnKeepersLeft(Vec3 point) const {
    const float offset = point.z - Position().z;
    const Team* team = player->ParentTeam();
    return team && team->fieldSide == FieldSide::Right ? offset < 0 : offset > 0;
}

// ---- Chance of a save ----

int SaveChance(float distance, const Curve& curve) {
    constexpr float kNear = 15, kFar = 100, kMinChance = 40, kMaxChance = 75;
    const float distanceShare = InverseLerp(kNear * kNear, kFar * kFar, distance * distance);
    return int(Lerp(kMinChance, kMaxChance, Clamp01(curve.Evaluate(distanceShare))));
}

bool LegacyGoalkeeperController::IsOpenPlay() {
    const LevelRules* level = LevelRules::Instance();
    return level ? level->setPiece.kind == SetPiece::FreeKick : !SetPiece::Current();
}

bool LegacyGoalkeeperController::RollForOpenPlayMistake() const {
    const float distance = glm::distance(BallController::Instance()->Position(), Position());
    return GetWorld().random.Range(0, 100) > SaveChance(distance, hitChanceCurve);
}

// ---- Saves ----

const LegacySave* LegacyGoalkeeperController::FindSave(std::string_view stateName) const {
    const auto found = std::ranges::find(saves, stateName, &LegacySave::state);
    return found == saves.end() ? nullptr : &*found;
}

const LegacySave* LegacyGoalkeeperController::FindSaveByHash(NameHash stateHash) const {
    const auto found = std::ranges::find_if(
        saves, [&](const LegacySave& save) { return stateHash == save.rightState || stateHash == save.leftState; });
    return found == saves.end() ? nullptr : &*found;
}

const LegacySave* LegacyGoalkeeperController::CurrentSave() const {
    const LegacySave* upcoming = FindSaveByHash(animator->NextState().name);
    return upcoming ? upcoming : FindSaveByHash(animator->CurrentState().name);
}

void LegacyGoalkeeperController::ScheduleSave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance,
                                              const ShotPrediction& shot) {
    const StateTable& machine = *animator->GetStateTable();
    const int stateIndex = save ? machine.FindState(save->rightState) : StateTable::kInvalidIndex;
    if (stateIndex < 0) return;
    const StateTable::State& state = machine.States()[size_t(stateIndex)];
    const ClipEvent* touchEvent = state.mainClip.clip->FindEvent("Dummy");
    const BallTrajectoryPoint* nearestPoint = Goal()->GetClosestTrajectoryPoint(shot.point);
    const float delay =
        (nearestPoint ? nearestPoint->time : shot.timeToGoal) - (touchEvent ? touchEvent->time / state.info->speed : 0);
    if (delay <= 0) return PlaySave(save, toKeepersLeft, sidewaysDistance);
    StopRoutine(pendingSave);
    pendingSave = StartRoutine(PlayDelayedSave(save, toKeepersLeft, sidewaysDistance, delay));
}

Routine LegacyGoalkeeperController::PlayDelayedSave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance,
                                                    float seconds) {
    for (float waited = 0; HasFocusPoint() && waited < seconds; waited += DeltaTime()) co_await NextFrame();
    pendingSave = nullptr;
    if (HasFocusPoint()) PlaySave(save, toKeepersLeft, sidewaysDistance);
}

void LegacyGoalkeeperController::PlaySave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance) {
    if (!save) return;
    StopCharacter();
    const float reach = save->maxDistance > 0 ? std::min(sidewaysDistance, save->maxDistance) : sidewaysDistance;
    saveMotionScale = save->baseDistanceUnit > 0 ? reach / save->baseDistanceUnit : 1;
    animator->SetBool("mirrored", toKeepersLeft);
    animator->SetInt("gkJumpNum", save->number);
    StartAction("gkJump");
}

void LegacyGoalkeeperController::WatchShotGoWide(bool toKeepersLeft) {
    animator->SetBool("mirrored", toKeepersLeft);
    StartAction("obzretie");
}

void LegacyGoalkeeperController::ApplySaveRootMotion(const Animator& sourceAnimator) {
    Vec3 offset = sourceAnimator.DeltaPosition();
    offset += saveMotionAxis * (glm::dot(offset, saveMotionAxis) * (saveMotionScale - 1));
    if (IsFacingPenalty()) offset.x = 0;  // at a penalty, the goalkeeper must stay on his line
    GetObject().SetPosition(Position() + offset);
}

void LegacyGoalkeeperController::SetSaveCollider(const LegacySave* save, bool toKeepersLeft) {
    Collider* saveCollider = save ? save->collider.Get() : nullptr;
    for (const LegacySave& other : saves) {
        if (other.collider) other.collider->SetEnabled(other.collider == saveCollider);
    }
    defaultCollider->SetEnabled(!saveCollider);
    if (!saveCollider) return;
    const Vec3 center = saveCollider->Center();
    saveCollider->SetCenter({std::copysign(center.x, toKeepersLeft ? -1.0f : 1.0f), center.y, center.z});
}

void LegacyGoalkeeperController::OnStateEnter(Animator& sourceAnimator, const AnimatorStateSnapshot& state) {
    PlayerController::OnStateEnter(sourceAnimator, state);
    if (const LegacySave* save = FindSaveByHash(state.name)) SetSaveCollider(save, state.name == save->leftState);
}

void LegacyGoalkeeperController::OnStateExit(Animator& sourceAnimator, const AnimatorStateSnapshot& state) {
    PlayerController::OnStateExit(sourceAnimator, state);
    if (!FindSaveByHash(state.name)) return;
    SetSaveCollider(nullptr, false);
    if (HasFocusPoint()) activity = Activity::GuardGoal;
    const BallController* ball = BallController::Instance();
    if (IsFacingPenalty() || HasBall() || !ball) {
        ResetRotation();
    } else {
        LookAt(ball->Position());
    }
}

// ---- Tackles ----

void LegacyGoalkeeperController::TackleAnim(bool slide, int gkMode) {
    if (gkMode <= 0) return PlayerController::TackleAnim(slide, gkMode);
    constexpr int kLeftMode = 1;
    animator->SetBool("mirrored", gkMode == kLeftMode);
    BlockBall();
}

void LegacyGoalkeeperController::Zakrok() {
    constexpr float kReach = 3.3f;
    const bool hasWon = player->FinishTackling(false, 0, true);
    BallController* ball = BallController::Instance();
    if (hasWon || !ball || ball->HasOwner() || !CanFollowBall()) return;
    if (glm::distance(ball->Position(), Position()) < kReach) player->GiveBall(ball, true);
}

}  // namespace Corvane::KeldarFootball::Player
