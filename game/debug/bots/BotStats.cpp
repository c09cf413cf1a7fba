#include "game/debug/bots/BotStats.h"

#include "engine/animation/Animator.h"
#include "engine/base/Format.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/flight/FootballMath.h"

namespace Corvane::KeldarFootball {

namespace {

/// Whether a pass to this teammate would be safe: he must be an outfield player in range, with no opponent close to him
/// or in the path of the pass.
bool IsFree(const SoccerPlayer& teammate, const SoccerPlayer& passer, const Team& opponents) {
    constexpr float kNearest = 8, kFarthest = 50, kMarkingDistance = 5, kPassClearance = 3;
    const Vec3 from = Flat(passer.Position()), to = Flat(teammate.Position());
    const float distance = glm::distance(from, to);
    if (teammate.IsGoalkeeper() || distance < kNearest || distance > kFarthest) return false;
    return std::ranges::none_of(opponents.Players(), [&](const SoccerPlayer* opponent) {
        if (!opponent) return false;
        const Vec3 position = Flat(opponent->Position());
        const auto off = FootballMath::OffsetFromRay(position, from, (to - from) / distance);
        const bool isBetween = off.distanceAlongRay > 0 && off.distanceAlongRay < distance;
        return glm::distance(position, to) < kMarkingDistance || (isBetween && off.distanceFromRay < kPassClearance);
    });
}

}  // namespace

void BotStats::Update(const Game& game) {
    constexpr double kSlideDuration = 2;
    TrackPossession(game);
    const auto* footballer = dynamic_cast<const SoccerPlayer*>(game.controlledPlayer.Get());
    const Animator* body = footballer ? footballer->GetObject().Get<Animator>() : nullptr;
    if (!body || footballer->IsGoalkeeper()) return;
    const bool isPlaying = game.IsPlaying(), shouldCount = isPlaying && footballer == controlledFootballer;
    controlledFootballer = footballer;
    if (isPlaying && footballer->HasBall()) MeasurePassOptions(game, *footballer);
    TrackPass(*footballer, isPlaying);
    TrackAction(Shot, footballer->State() == PlayerState::Shooting, shouldCount);
    TrackAction(Trick, footballer->Controller()->IsSpecialMove(), shouldCount);
    const double now = World::Get().clock.Time();
    const int slides = actionCounts[Slide];
    TrackAction(Slide, body->IsInState("slide") || body->NextState().name == HashName("slide"), shouldCount);
    if (actionCounts[Slide] > slides) slideEndTime = now + kSlideDuration;
    const BallOwner* owner = BallController::Instance()->Owner();
    if (now < slideEndTime && owner && owner->ParentTeam() == footballer->ParentTeam()) {
        ++successfulSlideCount;
        slideEndTime = -1;
    }
}

void BotStats::MeasurePassOptions(const Game& game, const SoccerPlayer& footballer) {
    const float seconds = World::Get().clock.DeltaTime();
    const Team& opponents = *game.OtherTeam(footballer.ParentTeam());
    bool hasFreeTeammate = false;
    for (const SoccerPlayer* teammate : footballer.ParentTeam()->Players()) {
        if (!teammate || teammate == &footballer || !Camera::Main(World::Get())->IsInView(teammate->Position()))
            continue;
        totalVisibleTeammateTime += seconds;
        hasFreeTeammate |= IsFree(*teammate, footballer, opponents);
    }
    timeOnBall += seconds;
    if (hasFreeTeammate) timeWithPassOption += seconds;
}

/// Counts an action when it starts, which is when `isInProgress` becomes true. If the bot hasn't requested the action
/// recently, also counts it as unintended. Pass false for `shouldCount` to ignore actions that the bot can't choose,
/// for example at a set piece.
void BotStats::TrackAction(Action action, bool isInProgress, bool shouldCount) {
    constexpr double kRequestWindow = 2;
    if (isInProgress && !isActionInProgress[action] && shouldCount) {
        ++actionCounts[action];
        if (World::Get().clock.Time() - requestTimes[action] > kRequestWindow) ++unintendedActionCount;
    }
    isActionInProgress[action] = isInProgress;
}

void BotStats::RecordPassRequest(const void* teammate) {
    if (teammate)
        requestedPass = RequestedPass{.receiver = teammate,
                                      .isFirstTimePass = !controlledFootballer || !controlledFootballer->HasBall()};
}

/// Counts the outcome of a pass requested by the bot: played to the intended teammate, played to another one, or not
/// played at all. The pass isn't counted if play stops (`isPlaying` is false) or the team loses the ball first.
void BotStats::TrackPass(const SoccerPlayer& footballer, bool isPlaying) {
    constexpr float kKickTimeout = 1.2f;
    const bool isPassing = footballer.State() == PlayerState::Passing, begins = isPassing && passer != &footballer;
    passer = isPassing ? &footballer : nullptr;
    if (!isPlaying || !BallController::Instance()->IsHumanTeamInPossession()) requestedPass.reset();
    if (!requestedPass) return;
    if (footballer.HasBall()) requestedPass->timeOnBall += World::Get().clock.DeltaTime();
    if (!begins && requestedPass->timeOnBall < kKickTimeout) return;
    const bool isForReceiver = std::ranges::any_of(
        footballer.ParentTeam()->Players(),
        [&](const SoccerPlayer* teammate) { return teammate == requestedPass->receiver && teammate->IsPasee(); });
    const auto outcome = !begins         ? &PassOutcomes::unplayedPassCount
                         : isForReceiver ? &PassOutcomes::intendedReceiverCount
                                         : &PassOutcomes::otherReceiverCount;
    ++(passes.*outcome);
    if (requestedPass->isFirstTimePass) ++(firstTimePasses.*outcome);
    requestedPass.reset();
}

/// Counts the team's attacks, and measures its longest possession of the ball.
void BotStats::TrackPossession(const Game& game) {
    const BallOwner* owner = BallController::Instance()->Owner();
    const bool isOurs = owner && owner->ParentTeam() == &game.TeamA();
    if (!game.IsPlaying() || (owner && !isOurs)) {
        possessionTime = 0;
        isAttacking = false;
    } else if (isOurs || possessionTime > 0) {
        possessionTime += World::Get().clock.DeltaTime();
        longestPossession = std::max(longestPossession, possessionTime);
    }
    const bool isAhead = isOurs && possessionTime > 0 && owner->Position().x * UpfieldSign(game.TeamA().fieldSide) > 0;
    if (isAhead && !std::exchange(isAttacking, true)) ++attackCount;
}

std::string BotStats::Summary() const {
    const float all = std::max(timeOnBall, 0.01f);
    return Format("withball={0:0.0} free={1:0} seen={2:0.0} attempts={3} unmeant={4} slides={5} hits={6}", timeOnBall,
                  100 * timeWithPassOption / all, totalVisibleTeammateTime / all, actionCounts[Shot],
                  unintendedActionCount, actionCounts[Slide], successfulSlideCount) +
           Format(" given={0} astray={1} refused={2}", passes.intendedReceiverCount, passes.otherReceiverCount,
                  passes.unplayedPassCount) +
           Format(" earlygiven={0} earlyastray={1} earlyrefused={2}", firstTimePasses.intendedReceiverCount,
                  firstTimePasses.otherReceiverCount, firstTimePasses.unplayedPassCount) +
           Format(" attacks={0} kept={1:0}", attackCount, longestPossession);
}

}  // namespace Corvane::KeldarFootball
