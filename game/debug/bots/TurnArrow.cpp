#include "game/debug/bots/TurnArrow.h"

#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

Routine TurnArrow(SimulatedTouches& touches, Vec2 aim) {
    constexpr float kNear = 1, kLongest = 3;
    // The arrow slows down once it is this close to the target, in degrees, so that it doesn't overshoot. For bots with
    // delayed touches, an additional angle per second of delay is added.
    constexpr float kSlowingAngle = 10, kSlowingAnglePerSecond = 120;
    const float slowing = kSlowingAngle + kSlowingAnglePerSecond * touches.skill.stickDelay;
    const Clock& clock = World::Get().clock;
    const double startTime = clock.Time();
    while (glm::length(GameBase::Instance()->ShootingAngle() - aim) > kNear && clock.Time() - startTime < kLongest) {
        const Vec2 missing = aim - GameBase::Instance()->ShootingAngle();
        touches.PushStick(missing / std::max(glm::length(missing), slowing));
        co_await NextFrame();
    }
    touches.ReleaseStick();
}

}  // namespace Corvane::KeldarFootball
