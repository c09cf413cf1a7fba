#include "game/match/crew/officials/RefereeMain.h"

#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/SetPiece.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<RefereeMain> kRefereeMain;
}

std::optional<Vec3> RefereeMain::PositionToWatch() const {
    const BallController* ball = BallController::Instance();
    if (!ball) return std::nullopt;
    return ball->HasOwner() ? ball->Owner()->Position() : ball->Position();
}

std::optional<Vec3> RefereeMain::RestartPosition(GameState state, Vec3 watchedPosition) const {
    constexpr Vec3 kBesideGoal{91, 0, -19};  // to the right of the penalty taker
    constexpr Vec3 kBesideArea{60, 0, 36};   // outside the area that a corner taker can aim at, as seen from behind him
    if (SetPiece::Current().kind == SetPiece::Corner) return kBesideArea * glm::sign(watchedPosition);
    switch (state) {
        case GameState::BrankarKickIn:
            return watchedPosition * Vec3(0.5f, 1, 1);
        case GameState::ThrowIn:
            return watchedPosition * Vec3(1, 1, 0.5f);
        case GameState::PenaltyAttacking:
        case GameState::PenaltyDefending:
            return kBesideGoal * std::copysign(1.0f, watchedPosition.x);
        default:
            return Referee::RestartPosition(state, watchedPosition);
    }
}

void RefereeMain::UpdateMovement(float distance) {
    // The referee backs away when he is this much closer to the ball than `stopDistance`, unless the ball is high
    // enough to fly over him.
    constexpr float kTooClose = 5, kFlyoverHeight = 2;
    const BallController* ball = BallController::Instance();
    const BallOwner* owner = ball ? ball->Owner() : nullptr;
    if (owner && owner->Type() == FieldObjectType::Goalkeeper) return Stop();
    Referee::UpdateMovement(distance);
    if (isRunningBackwards) {
        isRunningBackwards = distance < followDistances.stopDistance;
    } else if (destination.y < kFlyoverHeight && distance < followDistances.stopDistance - kTooClose) {
        isRunningBackwards = true;
    }
    if (IsLeavingField()) Stop();
}

/// Whether the referee has left the area in which he may move, and his next step wouldn't bring him closer to it.
bool RefereeMain::IsLeavingField() const {
    constexpr Vec2 kFieldSize{80, 55};
    const auto excess = [&](Vec3 position) {
        return std::max(std::abs(position.x) - kFieldSize.x, 0.0f) +
               std::max(std::abs(position.z) - kFieldSize.y, 0.0f);
    };
    const Vec3 step = Normalized(Flat(destination - Position())) * (isRunningBackwards ? -1.0f : 1.0f);
    return excess(Position()) > 0 && excess(Position() + step) >= excess(Position());
}

}  // namespace Corvane::KeldarFootball
