// Part of MatchBot: exploits that once led to a goal every other time, so players would soon learn them. A copycat bot
// uses them wherever possible, and reports whether they still work.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/bots/MatchBot.h"
#include "game/debug/bots/TurnArrow.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/marks/PenaltyArrow.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kWatchTime = 3;  // seconds without another touch after a set piece

/// A corner with the arrow turned towards the goal.
struct CornerTrick {
    std::string_view name;
    float yaw;                  ///< degrees; the arrow stops at 22.5
    float holdTime;             ///< seconds that Shoot is held
    float shotDelay = 0;        ///< seconds until Shoot is pressed again; 0: never
    bool aimsAtCorner = false;  ///< then holds Shoot and aims at a corner of the goal, instead of tapping
};
constexpr CornerTrick kCornerTricks[] = {{"corner-full", 25, 0.75f},
                                         {"corner-tapped", 25, 0.1f, 0.8f},
                                         {"corner-beside", 20, 0.25f, 1.3f},
                                         {"corner-short", 17, 0.42f, 1},
                                         {"corner-half", 11, 0.3f, 1.1f, true}};

}  // namespace

Routine MatchBot::CopyCorner() {
    const CornerTrick& trick = kCornerTricks[GetWorld().random.Range(0, int(std::size(kCornerTricks)))];
    const float side = game->penaltyArrow->GetObject().PointToLocal(TheirGoal()).z < 0 ? 1.0f : -1.0f;
    co_await TurnArrow(thumbs, {side * trick.yaw, game->ShootingAngle().y});
    RecordExploit(trick.name);
    co_await thumbs.Hold("Controls/Shoot", trick.holdTime, 1);
    untilDecision = kWatchTime;
    if (trick.shotDelay == 0) co_return;
    co_await Seconds(trick.shotDelay);
    co_await (trick.aimsAtCorner ? Shoot(FreeCorner(sight.Now(), TheirGoal())) : thumbs.Tap("Controls/Shoot", 1));
}

/// Taps on the grass in front of the goal, and swipes at the goal as the ball arrives.
Routine MatchBot::CopyBySwipes(std::string_view trick, Vec3 position, float shotDelay) {
    RecordExploit(trick);
    co_await thumbs.Tap(position, 1);
    untilDecision = kWatchTime;
    co_await Seconds(shotDelay);
    co_await Shoot(FreeCorner(sight.Now(), TheirGoal()));
}

/// Takes a set piece with an exploit. Empty if there is none for it.
std::optional<Routine> MatchBot::CopySetPiece() {
    constexpr float kCorner = 22, kThrow = 16, kFarSideOffset = 18, kNearCorner = 0.6f;
    const Vec3 ball = BallController::Instance()->Position(), goal = TheirGoal();
    const auto inFrontOfGoal = [&](float distance) { return goal * (1 - distance / glm::length(goal)); };
    if (game->setPiece.kind == SetPiece::Corner) {
        return swipes ? CopyBySwipes("corner-swiped", inFrontOfGoal(kCorner), 1.95f) : CopyCorner();
    }
    const bool isNearGoal = ball.x / goal.x > kNearCorner;
    if (game->setPiece.kind != SetPiece::ThrowIn || !swipes || !isNearGoal) return {};
    return CopyBySwipes("throw-swiped", inFrontOfGoal(kThrow) - kForward * std::copysign(kFarSideOffset, ball.z), 1);
}

/// Runs at the goalkeeper, and taps Shoot to send the ball past him. False if another opponent is near.
bool MatchBot::CopyRun(const PitchView& view) {
    constexpr float kFar = 50, kNear = 8, kShootingDistance = 11, kAside = 7;
    const Vec3 goal = TheirGoal(), me = view.me->at;
    const PitchView::Footballer* keeper = view.TheirKeeper();
    const auto isInTheWay = [&](const PitchView::Footballer& footballer) {
        const bool isAhead = glm::distance(footballer.at, goal) < glm::distance(me, goal);
        return !footballer.isOurs && !footballer.isKeeper && (isAhead || glm::distance(footballer.at, me) < kNear);
    };
    const bool isAlone = keeper && std::ranges::none_of(view.footballers, isInTheWay);
    if (deed || !isAlone || glm::distance(me, goal) > kFar) return false;
    RunTo(view, keeper->at);
    if (glm::distance(me, keeper->at) < kShootingDistance)
        StartAction(TapPast(goal + kForward * std::copysign(kAside, me.z)));
    return true;
}

Routine MatchBot::TapPast(Vec3 post) {
    RecordExploit("alone");
    figures.Asks(BotStats::Shot);
    aim = post;
    RunTo(sight.Now(), post);
    co_await thumbs.Tap("Controls/Shoot", 1);
    co_await Seconds(skill.seesLate);
    aim.reset();
}

/// Counts an exploit once, even if it takes two presses.
void MatchBot::RecordExploit(std::string_view trick) {
    if (!tried) tried = StartRoutine(ReportOutcome(trick));
}

/// Reports whether a goal follows within 6 s.
Routine MatchBot::ReportOutcome(std::string_view trick) {
    constexpr float kLongest = 6;
    const auto goals = [this] { return game->score.goals.Of(game->TeamA().teamSide); };
    const int goalsBefore = goals();
    const double end = GetWorld().clock.Time() + kLongest;
    co_await Until([=, this] { return goals() > goalsBefore || GetWorld().clock.Time() > end; });
    Report(Format("trick name={0} scored={1}", trick, goals() > goalsBefore ? "yes" : "no"));
}

}  // namespace Corvane::KeldarFootball
