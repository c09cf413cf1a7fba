#include "game/training/levels/TackleCooldown.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

bool TackleCooldown::Update(SoccerPlayer& opponent) {
    constexpr float kCooldown = 2, kTurnSpeed = 360, kMinSpeed = 4;
    const float deltaTime = opponent.GetWorld().clock.DeltaTime();
    timeLeft = opponent.State() == PlayerState::Tackling ? kCooldown : timeLeft - deltaTime;
    if (timeLeft <= 0) return false;
    if (opponent.Controller()->RealAvgSpeed() > kMinSpeed) return true;
    const float heading = opponent.GetObject().Heading(), maxTurn = kTurnSpeed * deltaTime;
    const float targetHeading = Yaw(BallController::Instance()->Position() - opponent.Position());
    opponent.SetAngle(heading + std::clamp(DeltaAngle(heading, targetHeading), -maxTurn, maxTurn));
    return true;
}

}  // namespace Corvane::KeldarFootball
