#include "game/debug/bots/BotStrategy.h"

#include "game/debug/bots/TrialMatch.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr std::pair<std::string_view, int BotStrategy::*> kWords[] = {
    {"passes", &BotStrategy::passes}, {"to", &BotStrategy::to},         {"volleys", &BotStrategy::volleys},
    {"waits", &BotStrategy::waits},   {"wide", &BotStrategy::wide},     {"turns", &BotStrategy::turns},
    {"shoots", &BotStrategy::shoots}, {"flees", &BotStrategy::flees},   {"tricks", &BotStrategy::tricks},
    {"dodges", &BotStrategy::dodges}, {"rounds", &BotStrategy::rounds},
};

}  // namespace

bool BotStrategy::Knows(std::string_view word) {
    const std::string_view name = word.substr(0, word.find('-'));
    return name != word && std::ranges::count(kWords, name, [](const auto& known) { return known.first; }) > 0;
}

std::optional<BotStrategy> BotStrategy::Of(const TrialMatch& trial) {
    std::optional<BotStrategy> found;
    for (const auto& [word, field] : kWords) {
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
    constexpr float kSeesOpponent = 10, kFar = 15;
    const Vec3 me = view.me->at, next = NextPoint(view, goal), way = Normalized(Flat(next - me));
    const Opponent opponent = NearestAhead(view, way);
    if (glm::distance(me, goal) < float(habit.shoots)) return {Deed::Shoot, FreeCorner(view, goal)};
    if (carriers <= habit.passes || opponent.distance < float(habit.flees)) {
        if (const auto pass = Pass(view, goal)) return *pass;
    }
    if (opponent.distance < float(habit.tricks)) return {Deed::Trick, next};
    if (now - since < habit.waits) return {Deed::Run, me};
    const bool dodges = habit.dodges > 0 && opponent.distance < kSeesOpponent;
    const float turn = opponent.aside > 0 ? float(habit.dodges) : -float(habit.dodges);
    return {.to = dodges ? me + AroundY(turn) * way * kFar : next};
}

StrategyDecisions::Opponent StrategyDecisions::NearestAhead(const PitchView& view, Vec3 way) {
    constexpr float kAhead = 0.3f;  // cosine of the angle to his direction
    Opponent nearest;
    for (const PitchView::Footballer& man : view.footballers) {
        const Vec3 there = man.at - view.me->at;
        if (man.isOurs || man.isKeeper || glm::dot(Normalized(there), way) < kAhead) continue;
        if (glm::length(there) < nearest.distance) nearest = {glm::length(there), way.x * there.z - way.z * there.x};
    }
    return nearest;
}

/// The point that he runs to: along the wing, round the goalkeeper, or the goal.
Vec3 StrategyDecisions::NextPoint(const PitchView& view, Vec3 goal) const {
    constexpr float kFarFromKeeper = 16, kBesideKeeper = 9;
    const Vec3 me = view.me->at;
    const float up = glm::sign(goal.x), left = (goal.x - me.x) * up;
    if (habit.wide > 0 && left > float(habit.turns)) {
        return {goal.x - up * float(habit.turns), 0, std::copysign(float(habit.wide), me.z)};
    }
    const PitchView::Footballer* keeper = view.TheirKeeper();
    if (!habit.rounds || !keeper) return goal;
    const bool isBeforeHim = (keeper->at.x - me.x) * up > 0 && glm::distance(keeper->at, me) < kFarFromKeeper;
    return isBeforeHim ? keeper->at + kForward * std::copysign(kBesideKeeper, me.z - keeper->at.z) : goal;
}

std::optional<BotDecision> StrategyDecisions::Pass(const PitchView& view, Vec3 goal) const {
    auto pass = habit.to == BotStrategy::WhoeverIsFree ? BestPass(view, goal) : PassToForemost(view, goal);
    if (pass && glm::distance(pass->to, goal) < float(habit.volleys)) pass->deed = BotDecision::Deed::Cross;
    return pass;
}

std::optional<BotDecision> StrategyDecisions::PassToForemost(const PitchView& view, Vec3 goal) const {
    constexpr float kNearest = 8, kFarthest = 70, kPace = 28, kBefore = 0.8f;
    std::optional<BotDecision> best;
    for (const PitchView::Footballer& mate : view.footballers) {
        const float distance = glm::distance(mate.at, view.me->at);
        if (!mate.isOurs || mate.isKeeper || distance < kNearest || distance > kFarthest) continue;
        const float worth = habit.to == BotStrategy::FurthestAhead ? mate.at.x * glm::sign(goal.x)
                                                                   : -glm::distance(mate.at, goal * kBefore);
        if (best && best->worth >= worth) continue;
        best = {
            .deed = BotDecision::Deed::Pass, .to = mate.PositionIn(distance / kPace), .worth = worth, .mate = mate.who};
    }
    return best;
}

}  // namespace Corvane::KeldarFootball
