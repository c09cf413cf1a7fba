#include "game/debug/bots/BotStrategy.h"

#include "engine/base/Text.h"
#include "game/debug/bots/TrialMatch.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr std::pair<std::string_view, int BotStrategy::*> kOptions[] = {
    {"passes", &BotStrategy::passes}, {"to", &BotStrategy::to},         {"volleys", &BotStrategy::volleys},
    {"waits", &BotStrategy::waits},   {"wide", &BotStrategy::wide},     {"turns", &BotStrategy::turns},
    {"shoots", &BotStrategy::shoots}, {"flees", &BotStrategy::flees},   {"tricks", &BotStrategy::tricks},
    {"dodges", &BotStrategy::dodges}, {"rounds", &BotStrategy::rounds},
};

}  // namespace

bool BotStrategy::Knows(std::string_view word) {
    const size_t dash = word.find('-');
    int number = 0;
    if (dash == word.npos || !ParseInteger(word.substr(dash + 1), number)) return false;
    return std::ranges::count(kOptions, word.substr(0, dash), [](const auto& option) { return option.first; }) > 0;
}

std::optional<BotStrategy> BotStrategy::Of(const TrialMatch& trial) {
    std::optional<BotStrategy> found;
    for (const auto& [word, field] : kOptions) {
        const std::optional<int> number = trial.OptionNumber(word);
        if (!number) continue;
        if (!found) found.emplace();
        (*found).*field = *number;
    }
    return found;
}

void StrategyDecisions::See(const PitchView& view, double time) {
    now = time;
    if (view.ball == PitchView::Ball::Theirs) {
        carrier = nullptr;
        carriers = 0;
    } else if (view.ball == PitchView::Ball::Mine && view.me && view.me->who != carrier) {
        carrier = view.me->who;
        ++carriers;
        since = now;
    }
}

BotDecision StrategyDecisions::Choose(const PitchView& view, Vec3 goal) const {
    using Deed = BotDecision::Deed;
    constexpr float kDodgeDistance = 10, kRunDistance = 15;
    const Vec3 me = view.me->at, next = NextPoint(view, goal), direction = Normalized(Flat(next - me));
    const Opponent opponent = NearestAhead(view, direction);
    if (glm::distance(me, goal) < float(habit.shoots)) return {Deed::Shoot, FreeCorner(view, goal)};
    if (carriers <= habit.passes || opponent.distance < float(habit.flees)) {
        if (const auto pass = Pass(view, goal)) return *pass;
    }
    if (opponent.distance < float(habit.tricks)) return {Deed::Trick, next};
    if (now - since < habit.waits) return {Deed::Run, me};
    const bool dodges = habit.dodges > 0 && opponent.distance < kDodgeDistance;
    const float turn = opponent.aside > 0 ? float(habit.dodges) : -float(habit.dodges);
    return {.to = dodges ? me + AroundY(turn) * direction * kRunDistance : next};
}

StrategyDecisions::Opponent StrategyDecisions::NearestAhead(const PitchView& view, Vec3 direction) {
    constexpr float kAhead = 0.3f;  // cosine of the angle to his direction
    Opponent nearest;
    for (const PitchView::Footballer& footballer : view.footballers) {
        const Vec3 offset = footballer.at - view.me->at;
        if (footballer.isOurs || footballer.isKeeper || glm::dot(Normalized(offset), direction) < kAhead) continue;
        if (glm::length(offset) < nearest.distance)
            nearest = {glm::length(offset), direction.x * offset.z - direction.z * offset.x};
    }
    return nearest;
}

/// The point that he runs to: along the wing, round the goalkeeper, or the goal.
Vec3 StrategyDecisions::NextPoint(const PitchView& view, Vec3 goal) const {
    constexpr float kFarFromKeeper = 16, kBesideKeeper = 9;
    const Vec3 me = view.me->at;
    const float upfield = glm::sign(goal.x), distanceLeft = (goal.x - me.x) * upfield;
    if (habit.wide > 0 && distanceLeft > float(habit.turns)) {
        return {goal.x - upfield * float(habit.turns), 0, std::copysign(float(habit.wide), me.z)};
    }
    const PitchView::Footballer* keeper = view.TheirKeeper();
    if (!habit.rounds || !keeper) return goal;
    const bool isKeeperAhead = (keeper->at.x - me.x) * upfield > 0 && glm::distance(keeper->at, me) < kFarFromKeeper;
    return isKeeperAhead ? keeper->at + kForward * std::copysign(kBesideKeeper, me.z - keeper->at.z) : goal;
}

std::optional<BotDecision> StrategyDecisions::Pass(const PitchView& view, Vec3 goal) const {
    auto pass = habit.to == BotStrategy::WhoeverIsFree ? BestPass(view, goal) : PassToForemost(view, goal);
    if (pass && glm::distance(pass->to, goal) < float(habit.volleys)) pass->deed = BotDecision::Deed::Cross;
    return pass;
}

std::optional<BotDecision> StrategyDecisions::PassToForemost(const PitchView& view, Vec3 goal) const {
    constexpr float kNearest = 8, kFarthest = 70, kPassSpeed = 28, kInFrontOfGoal = 0.8f;
    std::optional<BotDecision> best;
    for (const PitchView::Footballer& teammate : view.footballers) {
        const float distance = glm::distance(teammate.at, view.me->at);
        if (!teammate.isOurs || teammate.isKeeper || distance < kNearest || distance > kFarthest) continue;
        const float value = habit.to == BotStrategy::FurthestAhead ? teammate.at.x * glm::sign(goal.x)
                                                                   : -glm::distance(teammate.at, goal * kInFrontOfGoal);
        if (best && best->worth >= value) continue;
        best = {.deed = BotDecision::Deed::Pass,
                .to = teammate.PositionIn(distance / kPassSpeed),
                .worth = value,
                .mate = teammate.who};
    }
    return best;
}

}  // namespace Corvane::KeldarFootball
