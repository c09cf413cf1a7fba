#include "game/training/levels/TackleCooldown.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

bool TackleCooldown::Update(SoccerPlayer& opponent) {
    constexpr float kMoment = 2, kDegreesASecond = 360, kStops = 4;
    const float delta = opponent.GetWorld().clock.Delta();
    left = opponent.State() == PlayerState::Tackling ? kMoment : left - delta;
    if (left <= 0) return false;
    if (opponent.Controller()->RealAvgSpeed() > kStops) return true;
    const float now = opponent.GetObject().Heading(), most = kDegreesASecond * delta;
    const float wanted = Yaw(BallController::Instance()->Position() - opponent.Position());
    opponent.SetAngle(now + std::clamp(DeltaAngle(now, wanted), -most, most));
    return true;
}

}  // namespace Corvane::KeldarFootball
