#include "game/debug/bots/PitchSight.h"

#include "engine/scene/Camera.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kSpeedInterval = 0.1f;  // seconds over which a speed is measured

}  // namespace

const PitchView::Footballer* PitchView::TheirKeeper() const {
    const auto keeper = std::ranges::find_if(
        footballers, [](const Footballer& footballer) { return footballer.isKeeper && !footballer.isOurs; });
    return keeper == footballers.end() ? nullptr : &*keeper;
}

void PitchSight::Look(const Game& game) {
    using Ball = PitchView::Ball;
    const Team* ours = &game.TeamA();
    const BallController& ball = *BallController::Instance();
    last = (last + 1) % kFrames;
    Picture& frame = pictures[last];
    frame = {.me = game.controlledPlayer, .ballAt = ball.Position()};
    const BallOwner* owner = ball.Owner();
    const BallOwner* lastOwner = owner ? owner : ball.PreviousOwner();
    frame.wasOurs = lastOwner && lastOwner->ParentTeam() == ours;
    if (owner) frame.ball = owner == frame.me ? Ball::Mine : frame.wasOurs ? Ball::Mates : Ball::Theirs;
    const Camera* camera = Camera::Main(game.GetWorld());
    const Area screen = game.GetWorld().Use<Screen>().Safe();
    const auto isSeen = [&](Vec3 point) {
        const Vec3 screenPoint = camera ? camera->WorldToScreen(point) : -kForward;
        return screenPoint.z > 0 && screen.Contains(Vec2(screenPoint));
    };
    const auto players = game.AllPlayers();
    for (size_t i = 0; i < std::min(players.size(), kMen); ++i) {
        const SoccerPlayer* player = players[i];
        frame.men[i] = {player,
                        player->Position(),
                        player->Forward(),
                        isSeen(player->Position()),
                        player->ParentTeam() == ours,
                        player->IsGoalkeeper()};
    }
}

const PitchSight::Picture& PitchSight::Late(float seconds) const {
    const size_t framesBack = size_t(std::lround(seconds / Clock::kFrame));
    return pictures[(last + kFrames - std::min(framesBack, kFrames - 1)) % kFrames];
}

/// Extrapolates a footballer's current position from the speed at which he was last seen.
PitchView::Footballer PitchSight::MovedOn(size_t index) const {
    const Man& sighting = Late(delay).men[index];
    const Man& earlier = Late(delay + kSpeedInterval).men[index];
    const Vec3 speed = earlier.isSeen ? (sighting.at - earlier.at) / kSpeedInterval : kZero;
    return {sighting.at + speed * delay, speed, sighting.facing, sighting.isOurs, sighting.isKeeper, sighting.who};
}

PitchView PitchSight::Now() const {
    const Picture& frame = Late(delay);
    const Vec3 ballSpeed = Flat(frame.ballAt - Late(delay + kSpeedInterval).ballAt) / kSpeedInterval;
    PitchView view{.ballAt = Flat(frame.ballAt) + ballSpeed * delay,
                   .ballSpeed = ballSpeed,
                   .ball = frame.ball,
                   .wasOurs = frame.wasOurs};
    for (size_t i = 0; i < kMen; ++i) {
        if (!frame.men[i].isSeen) continue;
        if (frame.men[i].who == frame.me) {
            view.me = MovedOn(i);
        } else {
            view.footballers.push_back(MovedOn(i));
        }
    }
    return view;
}

}  // namespace Corvane::KeldarFootball
