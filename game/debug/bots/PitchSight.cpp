#include "game/debug/bots/PitchSight.h"

#include "engine/scene/Camera.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kMoment = 0.1f;  // seconds over which a speed is measured

}  // namespace

const PitchView::Footballer* PitchView::TheirKeeper() const {
    const auto keeper =
        std::ranges::find_if(footballers, [](const Footballer& man) { return man.isKeeper && !man.isOurs; });
    return keeper == footballers.end() ? nullptr : &*keeper;
}

void PitchSight::Look(const Game& game) {
    using Ball = PitchView::Ball;
    const Team* ours = &game.TeamA();
    const BallController& ball = *BallController::Instance();
    last = (last + 1) % kFrames;
    Picture& picture = pictures[last];
    picture = {.me = game.controlledPlayer, .ballAt = ball.Position()};
    const BallOwner* owner = ball.Owner();
    const BallOwner* former = owner ? owner : ball.PreviousOwner();
    picture.wasOurs = former && former->ParentTeam() == ours;
    if (owner) picture.ball = owner == picture.me ? Ball::Mine : picture.wasOurs ? Ball::Mates : Ball::Theirs;
    const Camera* eye = Camera::Main(game.GetWorld());
    const Area screen = game.GetWorld().Use<Screen>().Safe();
    const auto isSeen = [&](Vec3 point) {
        const Vec3 seen = eye ? eye->WorldToScreen(point) : -kForward;
        return seen.z > 0 && screen.Contains(Vec2(seen));
    };
    const auto players = game.AllPlayers();
    for (size_t i = 0; i < std::min(players.size(), kMen); ++i) {
        const SoccerPlayer* player = players[i];
        picture.men[i] = {player,
                          player->Position(),
                          player->Forward(),
                          isSeen(player->Position()),
                          player->ParentTeam() == ours,
                          player->IsGoalkeeper()};
    }
}

const PitchSight::Picture& PitchSight::Late(float seconds) const {
    const size_t frames = size_t(std::lround(seconds / Clock::kFrame));
    return pictures[(last + kFrames - std::min(frames, kFrames - 1)) % kFrames];
}

/// Extrapolates a footballer's current position from the speed at which he was last seen.
PitchView::Footballer PitchSight::MovedOn(size_t index) const {
    const Man& man = Late(delay).men[index];
    const Man& before = Late(delay + kMoment).men[index];
    const Vec3 speed = before.isSeen ? (man.at - before.at) / kMoment : kZero;
    return {man.at + speed * delay, speed, man.facing, man.isOurs, man.isKeeper, man.who};
}

PitchView PitchSight::Now() const {
    const Picture& picture = Late(delay);
    const Vec3 ballSpeed = Flat(picture.ballAt - Late(delay + kMoment).ballAt) / kMoment;
    PitchView view{.ballAt = Flat(picture.ballAt) + ballSpeed * delay,
                   .ballSpeed = ballSpeed,
                   .ball = picture.ball,
                   .wasOurs = picture.wasOurs};
    for (size_t i = 0; i < kMen; ++i) {
        if (!picture.men[i].isSeen) continue;
        if (picture.men[i].who == picture.me) {
            view.me = MovedOn(i);
        } else {
            view.footballers.push_back(MovedOn(i));
        }
    }
    return view;
}

}  // namespace Corvane::KeldarFootball
