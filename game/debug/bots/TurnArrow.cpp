#include "game/debug/bots/TurnArrow.h"

#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

Routine TurnArrow(SimulatedTouches& thumbs, Vec2 aim) {
    constexpr float kNear = 1, kLongest = 3;
    // Clumsy bots see the effect of their thumbs late. They slow down early, or the arrow would swing to and fro.
    constexpr float kSlowing = 10, kSlowingALateSecond = 120;
    const float slowing = kSlowing + kSlowingALateSecond * thumbs.skill.stickDelay;
    const Clock& clock = World::Get().clock;
    const double begin = clock.Time();
    while (glm::length(GameBase::Instance()->ShootingAngle() - aim) > kNear && clock.Time() - begin < kLongest) {
        const Vec2 missing = aim - GameBase::Instance()->ShootingAngle();
        thumbs.PushStick(missing / std::max(glm::length(missing), slowing));
        co_await NextFrame();
    }
    thumbs.ReleaseStick();
}

}  // namespace Corvane::KeldarFootball
