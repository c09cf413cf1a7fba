#include "game/debug/bots/TurnArrow.h"

#include "game/pitch/contracts/GameBase.h"

namespace Corvane::KeldarFootball {

Routine TurnArrow(Thumbs& thumbs, Vec2 aim) {
    constexpr float kNear = 1, kLongest = 2;
    const Clock& clock = World::Get().clock;
    const double begin = clock.Time();
    while (glm::length(GameBase::Instance()->ShootingAngle() - aim) > kNear && clock.Time() - begin < kLongest) {
        const Vec2 missing = aim - GameBase::Instance()->ShootingAngle();
        thumbs.Push(missing / std::max(glm::length(missing), 10.0f));
        co_await NextFrame();
    }
    thumbs.LetGo();
}

}  // namespace Corvane::KeldarFootball
