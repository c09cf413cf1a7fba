#include "game/debug/bots/BotStrategy.h"

#include "engine/base/Text.h"
#include "game/debug/bots/MatchOptions.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr std::pair<std::string_view, int BotStrategy::*> kOptions[] = {
    {"passes", &BotStrategy::initialPassCount},
    {"to", &BotStrategy::receiverPreference},
    {"volleys", &BotStrategy::maxFirstTimeShotDistance},
    {"waits", &BotStrategy::waitTimeBeforeRun},
    {"wide", &BotStrategy::wingRunOffset},
    {"turns", &BotStrategy::cutInsideDistance},
    {"shoots", &BotStrategy::shootingDistance},
    {"flees", &BotStrategy::opponentDistanceForPass},
    {"tricks", &BotStrategy::opponentDistanceForTrick},
    {"dodges", &BotStrategy::dodgeAngle},
    {"rounds", &BotStrategy::shouldRoundGoalkeeper},
};

}  // namespace

bool BotStrategy::IsOption(std::string_view text) {
    const size_t dash = text.find('-');
    int number = 0;
    if (dash == text.npos || !ParseInteger(text.substr(dash + 1), number)) return false;
    return std::ranges::count(kOptions, text.substr(0, dash), [](const auto& option) { return option.first; }) > 0;
}

std::optional<BotStrategy> BotStrategy::FromOptions(const MatchOptions& matchOptions) {
    std::optional<BotStrategy> found;
    for (const auto& [word, field] : kOptions) {
        const std::optional<int> number = matchOptions.GetIntOption(word);
        if (!number) continue;
        if (!found) found.emplace();
        (*found).*field = *number;
    }
    return found;
}

void StrategyActionSelector::Update(const PitchView& view, double time) {
    currentTime = time;
    if (view.possession == PitchView::Possession::Opponent) {
        carrierId = nullptr;
        carrierCountSinceBallWin = 0;
    } else if (view.possession == PitchView::Possession::Self && view.controlledFootballer &&
               view.controlledFootballer->id != carrierId) {
        carrierId = view.controlledFootballer->id;
        ++carrierCountSinceBallWin;
        carrierStartTime = currentTime;
    }
}

BotDecision StrategyActionSelector::ChooseAction(const PitchView& view, Vec3 goal) const {
    using Action = BotDecision::Action;
    constexpr float kDodgeDistance = 10, kRunDistance = 15;
    const Vec3 me = view.controlledFootballer->position, next = RunTarget(view, goal),
               direction = Normalized(Flat(next - me));
    const Opponent opponent = NearestOpponentAhead(view, direction);
    if (glm::distance(me, goal) < float(strategy.shootingDistance)) return {Action::Shoot, OpenCorner(view, goal)};
    if (carrierCountSinceBallWin <= strategy.initialPassCount ||
        opponent.distance < float(strategy.opponentDistanceForPass)) {
        if (const auto pass = ChoosePass(view, goal)) return *pass;
    }
    if (opponent.distance < float(strategy.opponentDistanceForTrick)) return {Action::Trick, next};
    if (currentTime - carrierStartTime < strategy.waitTimeBeforeRun) return {Action::Run, me};
    const bool dodges = strategy.dodgeAngle > 0 && opponent.distance < kDodgeDistance;
    const float turn = opponent.leftOffset > 0 ? float(strategy.dodgeAngle) : -float(strategy.dodgeAngle);
    return {.target = dodges ? me + YawRotation(turn) * direction * kRunDistance : next};
}

StrategyActionSelector::Opponent StrategyActionSelector::NearestOpponentAhead(const PitchView& view, Vec3 direction) {
    constexpr float kAhead = 0.3f;  // minimum cosine of the angle between an opponent and the direction of the run
    Opponent nearest;
    for (const PitchView::Footballer& footballer : view.footballers) {
        const Vec3 offset = footballer.position - view.controlledFootballer->position;
        if (footballer.isTeammate || footballer.isGoalkeeper || glm::dot(Normalized(offset), direction) < kAhead)
            continue;
        if (glm::length(offset) < nearest.distance)
            nearest = {glm::length(offset), direction.x * offset.z - direction.z * offset.x};
    }
    return nearest;
}

/// The point that the bot runs to with the ball: the goal or, depending on the strategy, a point on the wing or beside
/// the goalkeeper.
Vec3 StrategyActionSelector::RunTarget(const PitchView& view, Vec3 goal) const {
    constexpr float kFarFromKeeper = 16, kBesideKeeper = 9;
    const Vec3 me = view.controlledFootballer->position;
    const float upfield = glm::sign(goal.x), distanceLeft = (goal.x - me.x) * upfield;
    if (strategy.wingRunOffset > 0 && distanceLeft > float(strategy.cutInsideDistance)) {
        return {goal.x - upfield * float(strategy.cutInsideDistance), 0,
                std::copysign(float(strategy.wingRunOffset), me.z)};
    }
    const PitchView::Footballer* keeper = view.OpposingGoalkeeper();
    if (!strategy.shouldRoundGoalkeeper || !keeper) return goal;
    const bool isKeeperAhead =
        (keeper->position.x - me.x) * upfield > 0 && glm::distance(keeper->position, me) < kFarFromKeeper;
    return isKeeperAhead ? keeper->position + kForward * std::copysign(kBesideKeeper, me.z - keeper->position.z) : goal;
}

std::optional<BotDecision> StrategyActionSelector::ChoosePass(const PitchView& view, Vec3 goal) const {
    auto pass =
        strategy.receiverPreference == BotStrategy::BestPlaced ? BestPass(view, goal) : ChooseForwardPass(view, goal);
    if (pass && glm::distance(pass->target, goal) < float(strategy.maxFirstTimeShotDistance))
        pass->action = BotDecision::Action::Cross;
    return pass;
}

std::optional<BotDecision> StrategyActionSelector::ChooseForwardPass(const PitchView& view, Vec3 goal) const {
    constexpr float kNearest = 8, kFarthest = 70, kPassSpeed = 28, kInFrontOfGoal = 0.8f;
    std::optional<BotDecision> best;
    for (const PitchView::Footballer& teammate : view.footballers) {
        const float distance = glm::distance(teammate.position, view.controlledFootballer->position);
        if (!teammate.isTeammate || teammate.isGoalkeeper || distance < kNearest || distance > kFarthest) continue;
        const float value = strategy.receiverPreference == BotStrategy::FurthestAhead
                                ? teammate.position.x * glm::sign(goal.x)
                                : -glm::distance(teammate.position, goal * kInFrontOfGoal);
        if (best && best->value >= value) continue;
        best = {.action = BotDecision::Action::Pass,
                .target = teammate.PositionAfter(distance / kPassSpeed),
                .value = value,
                .receiver = teammate.id};
    }
    return best;
}

}  // namespace Corvane::KeldarFootball
