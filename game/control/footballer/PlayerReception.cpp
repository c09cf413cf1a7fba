// Part of PlayerController: the extra time that the receiver of a pass needs to start or stop running.

#include "game/control/footballer/PlayerController.h"

namespace Corvane::KeldarFootball::Player::v3 {

namespace {

// The durations of the animations that start and stop a run, in seconds. The second line contains the fraction of each
// animation after which it can end.
constexpr float kJogStartBaseTime = 0.9666667f, kJogStopBaseTime = 0.8333334f;
constexpr float kJogStartExitTime = 0.9495054f, kJogStopExitTime = 0.6115438f;
// The durations of the animation transitions when a run starts and ends, in seconds.
constexpr float kToStart = 0.05f, kToRun = 0.1f, kToStop = 0.15f, kToStand = 0.15f;

float AtSpeed(float time, float speed) { return speed > 0 ? time / speed : time; }

}  // namespace

float PlayerController::GetPaseeTimeOffset() const {
    const float start = AtSpeed(kJogStartBaseTime, settings.accSpeedMod) * kJogStartExitTime - kToStart + kToRun;
    const float stop =
        std::max(0.0f, AtSpeed(kJogStopBaseTime, settings.decSpeedMod) * kJogStopExitTime - kToStop) + kToStand;
    const float restOfState = animationState.currentState.length * (1 - Clamp01(animationState.currentState.time));
    const auto restOf = [&](float duration) { return duration * (1 - Clamp01(animationState.transition.time)); };
    const bool isChanging = animationState.IsAnyTransition();

    if (animationState.IsStanding()) {
        if (!isChanging) return kToStart + start;
        return start + (animationState.IsInPivotNoBallsFull() ? restOf(kToStart) : 0);
    }
    if (animationState.IsInDefending()) return restOf(kToStand) + kToStart + start;
    if (animationState.IsInState("jogging")) {
        if (!isChanging) return kToStop;
        const bool isStopping = animationState.IsInTransition("jogging -> jogging_stop_noball");
        return stop + (isStopping ? restOf(kToStop) : 0) + kToStart + start;
    }
    if (animationState.IsStartingRunWithoutBall()) {
        if (!isChanging) return restOfState + kToRun;
        if (animationState.IsEnteringState("jogging")) return restOf(kToRun) + kToStop;
        if (animationState.IsEnteringState("Stand")) return restOf(kToStand) + kToStart + start + kToStop;
        return kToStop;
    }
    if (animationState.IsInState("jogging_stop_noball")) {
        if (!isChanging) return restOfState + kToStand + kToStart + start;
        if (animationState.IsEnteringState("Stand")) return restOf(kToStand) + kToStart + start;
        return animationState.IsEnteringState("jogging") ? restOf(kToStop) : 0;
    }
    return 0;
}

}  // namespace Corvane::KeldarFootball::Player::v3
