#include "game/training/levels/shots/ShotWatch.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/TackleLine.h"

namespace Corvane::KeldarFootball {

bool ShotWatch::IsPromising(const BallController& ball) const {
    constexpr float kSlow = 4;
    if (!goal || !ball.IsMoving()) return false;
    const Vec3 way = goal->GetObject().Position() - ball.Position(), forward = ball.Movement()->Forward();
    const bool isBeforeMouth = std::abs(way.z) < goal->Width() / 2;
    if (glm::dot(forward, way) >= 0 || (isBeforeMouth && forward.x > 0)) return true;
    return glm::length(ball.Movement()->Velocity()) >= kSlow && glm::length(way) <= goal->Width();
}

void ShotWatch::DrawAim(TackleLine* line, const BallController& ball, float length) const {
    if (!line) return;
    const BallOwner* owner = ball.Owner();
    line->Show(owner != nullptr);
    if (owner) line->Setup(ball.GetObject(), ball.Position() + owner->Forward() * length);
}

float ShotWatch::AimLength(const SoccerPlayer& shooter) const {
    constexpr float kShare = 0.85f, kUsual = 40;
    return goal ? kShare * glm::distance(shooter.Position(), goal->GetObject().Position()) : kUsual;
}

}  // namespace Corvane::KeldarFootball
