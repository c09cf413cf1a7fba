#include "game/training/levels/shots/ShotAim.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/TackleLine.h"

namespace Corvane::KeldarFootball {

void ShotAim::DrawLine(TackleLine* line, const BallController& ball, float length) const {
    if (!line) return;
    const BallOwner* owner = ball.Owner();
    line->Show(owner != nullptr);
    if (owner) line->Setup(ball.GetObject(), ball.Position() + owner->Forward() * length);
}

float ShotAim::LineLength(const SoccerPlayer& shooter) const {
    constexpr float kDistanceShare = 0.85f, kDefaultLength = 40;
    return goal ? kDistanceShare * glm::distance(shooter.Position(), goal->GetObject().Position()) : kDefaultLength;
}

}  // namespace Corvane::KeldarFootball
