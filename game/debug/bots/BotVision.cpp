#include "game/debug/bots/BotVision.h"

#include "engine/scene/Camera.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kSpeedInterval = 0.1f;  // interval over which speeds are measured, in seconds

}  // namespace

const PitchView::Footballer* PitchView::OpposingGoalkeeper() const {
    const auto keeper = std::ranges::find_if(
        footballers, [](const Footballer& footballer) { return footballer.isGoalkeeper && !footballer.isTeammate; });
    return keeper == footballers.end() ? nullptr : &*keeper;
}

void BotVision::Update(const Game& game) {
    using Ball = PitchView::Possession;
    const Team* ours = &game.TeamA();
    const BallController& ball = *BallController::Instance();
    latestFrameIndex = (latestFrameIndex + 1) % kFrameCount;
    Frame& frame = frames[latestFrameIndex];
    frame = {.controlledFootballerId = game.controlledPlayer, .ballPosition = ball.Position()};
    const BallOwner* owner = ball.Owner();
    const BallOwner* lastOwner = owner ? owner : ball.PreviousOwner();
    frame.wasOwnTeamLastInPossession = lastOwner && lastOwner->ParentTeam() == ours;
    if (owner)
        frame.possession = owner == frame.controlledFootballerId ? Ball::Self
                           : frame.wasOwnTeamLastInPossession    ? Ball::Teammate
                                                                 : Ball::Opponent;
    const Camera* camera = Camera::Main(game.GetWorld());
    const Rect screen = game.GetWorld().GetService<Screen>().SafeArea();
    const auto isSeen = [&](Vec3 point) {
        const Vec3 screenPoint = camera ? camera->WorldToScreen(point) : -kForward;
        return screenPoint.z > 0 && screen.Contains(Vec2(screenPoint));
    };
    const auto players = game.AllPlayers();
    for (size_t i = 0; i < std::min(players.size(), kFootballerCount); ++i) {
        const SoccerPlayer* player = players[i];
        frame.sightings[i] = {player,
                              player->Position(),
                              player->Forward(),
                              isSeen(player->Position()),
                              player->ParentTeam() == ours,
                              player->IsGoalkeeper()};
    }
}

const BotVision::Frame& BotVision::DelayedFrame(float seconds) const {
    const size_t framesBack = size_t(std::lround(seconds / Clock::kFrameTime));
    return frames[(latestFrameIndex + kFrameCount - std::min(framesBack, kFrameCount - 1)) % kFrameCount];
}

/// Estimates a footballer's current position from his last known position and velocity.
PitchView::Footballer BotVision::Extrapolate(size_t index) const {
    const Sighting& sighting = DelayedFrame(perceptionDelay).sightings[index];
    const Sighting& earlier = DelayedFrame(perceptionDelay + kSpeedInterval).sightings[index];
    const Vec3 speed = earlier.isVisible ? (sighting.position - earlier.position) / kSpeedInterval : kZero;
    return {sighting.position + speed * perceptionDelay,
            speed,
            sighting.facingDirection,
            sighting.isTeammate,
            sighting.isGoalkeeper,
            sighting.id};
}

PitchView BotVision::CurrentView() const {
    const Frame& frame = DelayedFrame(perceptionDelay);
    const Vec3 ballSpeed =
        Flat(frame.ballPosition - DelayedFrame(perceptionDelay + kSpeedInterval).ballPosition) / kSpeedInterval;
    PitchView view{.ballPosition = Flat(frame.ballPosition) + ballSpeed * perceptionDelay,
                   .ballVelocity = ballSpeed,
                   .possession = frame.possession,
                   .wasOwnTeamLastInPossession = frame.wasOwnTeamLastInPossession};
    for (size_t i = 0; i < kFootballerCount; ++i) {
        if (!frame.sightings[i].isVisible) continue;
        if (frame.sightings[i].id == frame.controlledFootballerId) {
            view.controlledFootballer = Extrapolate(i);
        } else {
            view.footballers.push_back(Extrapolate(i));
        }
    }
    return view;
}

}  // namespace Corvane::KeldarFootball
