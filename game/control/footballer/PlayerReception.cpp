// Part of PlayerController: the extra time that the receiver of a pass needs to start or stop running.

#include "game/control/footballer/PlayerController.h"

namespace Corvane::KeldarFootball::Player::v3 {

namespace {

// The lengths of the clips that start and stop a run, in seconds, followed by the fractions of the clips after which
// they can end.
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
    const float restOfState = body.current.length * (1 - Clamp01(body.current.time));
    const auto restOf = [&](float duration) { return duration * (1 - Clamp01(body.transition.time)); };
    const bool isChanging = body.IsAnyTransition();

    if (body.IsStanding()) {
        if (!isChanging) return kToStart + start;
        return start + (body.IsInPivotNoBallsFull() ? restOf(kToStart) : 0);
    }
    if (body.IsInDefending()) return restOf(kToStand) + kToStart + start;
    if (body.IsIn("jogging")) {
        if (!isChanging) return kToStop;
        const bool isStopping = body.IsInTransition("jogging -> jogging_stop_noball");
        return stop + (isStopping ? restOf(kToStop) : 0) + kToStart + start;
    }
    if (body.IsStartingWithoutBall()) {
        if (!isChanging) return restOfState + kToRun;
        if (body.IsEntering("jogging")) return restOf(kToRun) + kToStop;
        if (body.IsEntering("Stand")) return restOf(kToStand) + kToStart + start + kToStop;
        return kToStop;
    }
    if (body.IsIn("jogging_stop_noball")) {
        if (!isChanging) return restOfState + kToStand + kToStart + start;
        if (body.IsEntering("Stand")) return restOf(kToStand) + kToStart + start;
        return body.IsEntering("jogging") ? restOf(kToStop) : 0;
    }
    return 0;
}

}  // namespace Corvane::KeldarFootball::Player::v3
