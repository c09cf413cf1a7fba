#include "game/debug/bots/BotDecision.h"

namespace Corvane::KeldarFootball {

namespace {

using Action = BotDecision::Action;
constexpr float kNever = -1;

/// The value of having the ball at a position, in expected goals. The value rises as the goal gets closer.
float ValueOf(Vec3 position, Vec3 goal) {
    constexpr float kBestValue = 0.2f, kNear = 20, kFadeDistance = 40;
    return kBestValue * std::exp(-std::max(glm::distance(position, goal) - kNear, -kNear / 2) / kFadeDistance);
}

/// The expected value of an action that succeeds with probability `chance`. If the action fails, the opponents get the
/// ball at `position`, which lowers the value.
float ExpectedValue(float chance, Vec3 position, Vec3 goal) {
    return chance * ValueOf(position, goal) - (1 - chance) * ValueOf(position, -goal);
}

float DistanceToSegment(Vec3 point, Vec3 from, Vec3 to) {
    const Vec3 offset = to - from;
    const float fraction = glm::dot(point - from, offset) / std::max(glm::dot(offset, offset), 0.01f);
    return glm::distance(point, from + offset * Clamp01(fraction));
}

/// The distance between a straight path and the closest opponent. Predicts where the opponents will be after `seconds`,
/// but looks no more than 0.5 s ahead.
float ClearanceAlong(const PitchView& view, Vec3 from, Vec3 to, float seconds) {
    constexpr float kMaxLookahead = 0.5f;
    float clearance = 100;
    for (const PitchView::Footballer& footballer : view.footballers) {
        if (!footballer.isTeammate)
            clearance = std::min(
                clearance, DistanceToSegment(footballer.PositionAfter(std::min(seconds, kMaxLookahead)), from, to));
    }
    return clearance;
}

BotDecision BestRun(const PitchView& view, Vec3 goal) {
    constexpr int kDirections = 9;
    constexpr float kAngleStep = 22.5f, kAhead = 10, kSeconds = 0.8f, kNoClearance = 1, kFullClearance = 9;
    BotDecision best{.target = goal, .value = kNever};
    const Vec3 from = view.controlledFootballer->position, ahead = Normalized(Flat(goal - from));
    for (int i = 0; i < kDirections; ++i) {
        const Vec3 to = from + YawRotation(kAngleStep * float(i - kDirections / 2)) * ahead * kAhead;
        const bool isInside = std::abs(to.x) < 96 && std::abs(to.z) < 56;
        const float clearance =
            isInside ? InverseLerp(kNoClearance, kFullClearance, ClearanceAlong(view, from, to, kSeconds)) : 0;
        const float value = ExpectedValue(isInside ? 0.2f + 0.8f * clearance : 0, to, goal);
        if (value > best.value) best = {Action::Run, to, value, clearance == 1};
    }
    return best;
}

bool IsOnWing(Vec3 position, Vec3 goal) {
    constexpr float kWingBegins = 16;
    return position.x * goal.x > 0 && std::abs(position.z) > kWingBegins;
}

/// The point that the bot runs to with the ball: the goal or, if the bot prefers crosses and is on the wing, a point
/// near the corner.
Vec3 ChooseRunTarget(const PitchView& view, const BotProfile& profile, Vec3 goal) {
    // The point near the corner: kNearLine is a fraction of the distance from the halfway line to the goal, and kAside
    // is the distance from the middle of the pitch, in units.
    constexpr float kNearLine = 0.82f, kAside = 38;
    const Vec3 me = view.controlledFootballer->position;
    return profile.prefersCrosses && IsOnWing(me, goal) ? Vec3(goal.x * kNearLine, 0, std::copysign(kAside, me.z))
                                                        : goal;
}

/// The cross to the teammate with the most space in the box. Empty if there is no teammate in the box, or if the bot
/// isn't far enough up the wing.
std::optional<BotDecision> BestCross(const PitchView& view, Vec3 goal) {
    // Crosses start beyond kFrom and end beyond kBox. Both are fractions of the distance from the halfway line to the
    // goal.
    constexpr float kFrom = 0.55f, kBox = 0.66f, kBoxHalfWidth = 20, kSeconds = 0.5f;
    std::optional<BotDecision> best;
    if (!IsOnWing(view.controlledFootballer->position, goal) || view.controlledFootballer->position.x / goal.x < kFrom)
        return best;
    for (const PitchView::Footballer& teammate : view.footballers) {
        const bool isInBox = teammate.position.x / goal.x > kBox && std::abs(teammate.position.z) < kBoxHalfWidth;
        if (!teammate.isTeammate || teammate.isGoalkeeper || !isInBox) continue;
        const float clearance = ClearanceAlong(view, teammate.position, teammate.position, kSeconds);
        if (!best || clearance > best->value)
            best = {.action = Action::Cross, .target = teammate.position, .value = clearance, .receiver = teammate.id};
    }
    return best;
}

BotDecision BestShot(const PitchView& view, const BotProfile& profile, Vec3 goal) {
    constexpr float kNear = 24, kMediumRange = 32, kNearChance = 0.26f, kMediumChance = 0.16f, kBlockedFactor = 0.5f,
                    kBlockDistance = 1.5f;
    const Vec3 from = view.controlledFootballer->position, corner = OpenCorner(view, goal);
    const float distance = glm::distance(from, goal);
    if (distance > profile.shootingRange) return {Action::Shoot, corner, kNever};
    const float chance = distance < kNear          ? kNearChance
                         : distance < kMediumRange ? kMediumChance
                                                   : profile.estimatedLongShotScoringChance;
    const float angleFactor = std::abs(Normalized(Flat(goal - from)).x);
    float blockFactor = 1;
    for (const PitchView::Footballer& footballer : view.footballers) {
        if (!footballer.isTeammate && !footballer.isGoalkeeper &&
            DistanceToSegment(footballer.position, from, corner) < kBlockDistance)
            blockFactor = kBlockedFactor;
    }
    return {Action::Shoot, corner, chance * angleFactor * blockFactor};
}

}  // namespace

Vec3 OpenCorner(const PitchView& view, Vec3 goal) {
    constexpr float kAside = 4.5f;
    const PitchView::Footballer* keeper = view.OpposingGoalkeeper();
    const float middle = keeper ? keeper->position.z : 0;
    return goal + Vec3(0, 0, middle > 0 ? -kAside : kAside);
}

std::optional<BotDecision> BestPass(const PitchView& view, Vec3 goal) {
    constexpr float kNearest = 8, kFarthest = 55, kPassSpeed = 28, kNoClearance = 1, kFullClearance = 7,
                    kNoPathClearance = 1, kFullPathClearance = 5;
    std::optional<BotDecision> best;
    for (const PitchView::Footballer& teammate : view.footballers) {
        const float distance = glm::distance(teammate.position, view.controlledFootballer->position);
        if (!teammate.isTeammate || teammate.isGoalkeeper || distance < kNearest || distance > kFarthest) continue;
        const float seconds = distance / kPassSpeed;
        const Vec3 to = teammate.PositionAfter(seconds);
        const float clearance = InverseLerp(kNoClearance, kFullClearance, ClearanceAlong(view, to, to, seconds));
        const float pathClearance =
            InverseLerp(kNoPathClearance, kFullPathClearance,
                        ClearanceAlong(view, view.controlledFootballer->position,
                                       Lerp(view.controlledFootballer->position, to, 0.8f), seconds));
        const float value = ExpectedValue(0.1f + 0.8f * clearance * pathClearance, to, goal);
        if (!best || value > best->value)
            best = {.action = Action::Pass, .target = to, .value = value, .receiver = teammate.id};
    }
    return best;
}

BotDecision BotDecision::Choose(const PitchView& view, const BotProfile& profile, Vec3 goal, Random& random) {
    if (!profile.choosesBestAction) {
        const bool isNear = glm::distance(view.controlledFootballer->position, goal) < profile.shootingRange;
        if (isNear && random.NextFloat() < profile.shotProbability) return {Action::Shoot, OpenCorner(view, goal)};
        const auto pass = random.NextFloat() < profile.passProbability ? BestPass(view, goal) : std::nullopt;
        return pass.value_or(BotDecision{Action::Run, goal});
    }
    if (const auto cross = profile.prefersCrosses ? BestCross(view, goal) : std::nullopt) return *cross;
    const Vec3 runTarget = ChooseRunTarget(view, profile, goal);
    BotDecision choices[] = {BestRun(view, runTarget), BestPass(view, runTarget).value_or(BotDecision{.value = kNever}),
                             BestShot(view, profile, goal)};
    for (BotDecision& choice : choices)
        choice.value *= 1 + random.Range(-profile.maxRelativeJudgementError, profile.maxRelativeJudgementError);
    return *std::ranges::max_element(choices, {}, &BotDecision::value);
}

}  // namespace Corvane::KeldarFootball
