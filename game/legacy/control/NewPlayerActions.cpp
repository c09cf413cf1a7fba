// Part of NewPlayerController: kicks, tackles, tricks and emotions.

#include "game/control/footballer/Tricks.h"
#include "game/legacy/control/NewPlayerController.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player::v2 {

// ---- Kicks ----

void NewPlayerController::PassAnim(Vec3 target, bool /*kickoff*/) {
    animator->SetFloat("shotAngle", AngleTo(target));
    StartAction("pass");
}

// Compares the angle with lower bounds in descending order and takes the first one it exceeds, so
// the table has to stay sorted. For example, 90 fails 135 but passes 55 and gives 2, while -30
// passes only from -55 on and gives 1. The bounds are exclusive, so exactly 0 also gives 1.
int KickAnimationNumber(float angle) {
    struct Choice {
        float minAngle;
        int number;
    };
    static constexpr Choice kChoices[] = {{135, 4}, {55, 2}, {0, 0}, {-55, 1}, {-135, 3}};
    constexpr int kBackwardKick = 4;
    for (const auto& [minAngle, number] : kChoices) {
        if (angle > minAngle) return number;
    }
    // Reached at -135 or below. The number is the same as above 135, so both ends of the range
    // share one animation.
    return kBackwardKick;
}

void NewPlayerController::ShootAnim(Vec3 target, float /*power*/) {
    const float angle = AngleTo(target);
    animator->SetFloat("shotAngle", angle);
    animator->SetInt("kicknum", KickAnimationNumber(angle));
    StartAction("kick");
}

void NewPlayerController::ThrowAnim(Vec3 target, bool start) {
    const BallController* ball = BallController::Instance();
    const MatchRules* match = MatchRules::Instance();
    if (!start && match && ball && HasBall() && IsPlayerControlled()) {
        // Subtracts half a circle when the ball's z is 0 or more: an x of 190 becomes 10 there and
        // stays 190 otherwise.
        player->SetAngle(match->ShootingAngle().x - (ball->Position().z >= 0 ? 180.0f : 0.0f));
    } else {
        LookAt(target);
    }
    StartAction("throwin");
}

/// Starts the run-up to a free kick, from the footballer's current position to the ball.
void NewPlayerController::FreekickAnim() {
    constexpr float kFootReach = 1;
    const float runUpLength = glm::distance(Flat(BallController::Instance()->Position()), Flat(Position()));
    // A ball 3.5 away gives 2.5, and one within the foot's reach gives 0 instead of a negative
    // length.
    animator->SetFloat("runUp", std::max(runUpLength - kFootReach, 0.0f));
    StartAction("rohr");
}

void NewPlayerController::GiveBall(bool has, bool /*inHands*/) {
    animator->SetBool("hasBall", has);
    inactivityTimer = 0;
}

// ---- Tackles and falls ----

void NewPlayerController::TackleAnim(bool slide, int /*gkMode*/) { StartAction(slide ? "slide" : "tackle"); }

void NewPlayerController::Stagger(bool slide, Vec3 /*tackler*/) {
    wasSlideTackled = slide;
    // Has to come before StartAction: a forced stop can cancel running actions, and "fall" is on
    // its list.
    if (slide) StopCharacter(true, true);
    StartAction(slide ? "fall" : "stagger");
}

// ---- Tricks ----

bool NewPlayerController::SpecialMoveAnim() {
    constexpr int kLastTrick = 4;
    if (hasTrickCooldown || isSpecialMove) return false;
    isSpecialMove = true;
    animator->SetInt("tricknum", PickTrickNumber(0, kLastTrick));
    StartAction("trick");
    return true;
}

void NewPlayerController::Trick() { CountTrick(*player); }

void NewPlayerController::TrickDoneEvent() {
    player->Lock(false);
    StopTrick(MatchRules::Instance());
}

// ---- Emotions: the animator parameter "other" selects a pose, or -1 for none ----

void NewPlayerController::Stretch(bool on) { animator->SetInt("other", on ? GetWorld().random.Range(0, 3) : -1); }

void NewPlayerController::Cry(bool on, bool /*rootMotion*/, int animation, float offset) {
    // Pose 11 is listed twice, so an even draw picks it in two of five cases. A positive
    // `animation` bypasses the draw.
    static constexpr int kPoses[] = {11, 11, 10, 4, 3};
    if (!on) return animator->SetInt("other", -1);
    if (HasBall()) player->GiveBall(nullptr);
    animator->SetFloat("animationOffset", offset);
    animator->SetInt("other", animation > 0 ? animation : kPoses[GetWorld().random.Range(0, 5)]);
}

void NewPlayerController::Celebrate(bool on, bool run, float offset) {
    animator->SetFloat("animationOffset", on ? offset : 0);
    if (!on) {
        // Keeps a pending CelebrateAfterSlide from starting the celebration once the slide ends.
        isWaitingToCelebrate = false;
        animator->SetBool("celebration", false);
        animator->SetInt("celebrationnum", -1);
        return;
    }
    if (HasBall()) player->GiveBall(nullptr);
    if (!IsSlideFull() || run) return StartCelebration(run);
    // Has to be set before the routine starts, because its loop and its final check both depend on
    // it.
    isWaitingToCelebrate = true;
    StartRoutine(CelebrateAfterSlide());
}

void NewPlayerController::StartCelebration(bool run) {
    animator->SetInt("celebrationnum", run ? GetWorld().random.Range(1, 5) : 0);
    animator->SetBool("celebration", true);
}

Routine NewPlayerController::CelebrateAfterSlide() {
    while (isWaitingToCelebrate && IsSlideFull()) co_await NextFrame();
    // Clearing the flag while testing it means that, if several routines are waiting, only the
    // first one celebrates. If the wait was cancelled, none does.
    if (std::exchange(isWaitingToCelebrate, false)) StartCelebration(false);
}

void NewPlayerController::CelebrateRun(Vec3 target) {
    LookAt(target);
    // Calling Sprint directly skips the delay and the CanSprint check of UpdateSprint.
    Sprint(true);
    MovePlayerOnPath(std::span(&target, 1), true, true, [this] {
        UpdateSprint(false);
        Celebrate(true, true, 0);
    });
}

void NewPlayerController::SetAnimSpeed(float newSpeed) {
    // A request of 0 becomes 0.1, so the parameter can't bring the animations to a halt.
    animator->SetFloat("animationSpeed", std::clamp(newSpeed, 0.1f, 2.0f));
}

}  // namespace Corvane::KeldarFootball::Player::v2
