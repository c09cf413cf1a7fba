#include "game/debug/PositionStats.h"

#include "engine/base/Format.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

void PositionStats::Update(const Team& home, const Team& away, float dt) {
    constexpr float kWingOffset = 15;
    const BallController& ball = *BallController::Instance();
    playTime += dt;
    if (std::abs(ball.Position().z) > kWingOffset) ballOnWingTime += dt;
    if (ball.HasOwner()) TrackBackLine(home.HasBall() ? away : home, dt);
    TrackHighBall(home, away);
}

/// Measures how uneven the line of defenders is, as the standard deviation of their positions along the pitch. Ignores
/// times when the ball isn't in the defenders' half.
void PositionStats::TrackBackLine(const Team& defending, float dt) {
    const bool isLeft = defending.fieldSide == FieldSide::Left;
    if ((BallController::Instance()->Position().x < 0) != isLeft) return;
    float count = 0, sum = 0, squares = 0;
    for (const SoccerPlayer* player : defending.Players()) {
        if (!player || player->PositionType() != TeamPositionType::Defender) continue;
        const float x = player->Position().x;
        ++count;
        sum += x;
        squares += x * x;
    }
    if (count == 0) return;
    const float mean = sum / count;
    defendingTime += dt;
    lineDeviation += double(std::sqrt(std::max(squares / count - mean * mean, 0.0f)) * dt);
}

/// Counts the footballers near a high ball when it lands or is controlled.
void PositionStats::TrackHighBall(const Team& home, const Team& away) {
    constexpr float kHighBall = 7, kLowBall = 2.5f, kNearbyDistance = 4;
    const BallController& ball = *BallController::Instance();
    const Vec3 position = ball.Position();
    if (!ball.HasOwner() && position.y > kLowBall) {
        wasBallHigh |= position.y > kHighBall;
        return;
    }
    const bool isKeepers = ball.HasOwner() && ball.Owner()->Type() == FieldObjectType::Goalkeeper;
    if (!std::exchange(wasBallHigh, false) || isKeepers) return;
    ++highBallCount;
    for (const Team* team : {&home, &away}) {
        footballersNearHighBalls +=
            int(std::ranges::count_if(FieldPlayers(team->Players()), [&](const SoccerPlayer* player) {
                return glm::distance(Flat(player->Position()), Flat(position)) < kNearbyDistance;
            }));
    }
}

std::string PositionStats::Summary() const {
    return Format("shape wide={0:0.0} offline={1:0.0} highballs={2} below={3}",
                  100 * ballOnWingTime / std::max(playTime, 1.0), lineDeviation / std::max(defendingTime, 1.0),
                  highBallCount, footballersNearHighBalls);
}

}  // namespace Corvane::KeldarFootball
