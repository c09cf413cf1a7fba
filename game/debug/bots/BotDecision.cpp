#include "game/debug/bots/BotDecision.h"

namespace Corvane::KeldarFootball {

namespace {

using Deed = BotDecision::Deed;
constexpr float kNever = -1;

/// The value of having the ball at a place, in goals.
float WorthOf(Vec3 place, Vec3 goal) {
    constexpr float kBest = 0.2f, kNear = 20, kFade = 40;
    return kBest * std::exp(-std::max(glm::distance(place, goal) - kNear, -kNear / 2) / kFade);
}

/// The expected value of an action. If it fails, the opponents get the ball there, which counts against it.
float WorthOfTrying(float chance, Vec3 place, Vec3 goal) {
    return chance * WorthOf(place, goal) - (1 - chance) * WorthOf(place, -goal);
}

float ToSegment(Vec3 point, Vec3 from, Vec3 to) {
    const Vec3 way = to - from;
    const float share = glm::dot(point - from, way) / std::max(glm::dot(way, way), 0.01f);
    return glm::distance(point, from + way * Clamp01(share));
}

/// The distance between a path and the closest opponent, who moves on for up to `seconds`.
float RoomBeside(const PitchView& view, Vec3 from, Vec3 to, float seconds) {
    constexpr float kLooksAhead = 0.5f;
    float room = 100;
    for (const PitchView::Footballer& man : view.footballers) {
        if (!man.isOurs) room = std::min(room, ToSegment(man.PositionIn(std::min(seconds, kLooksAhead)), from, to));
    }
    return room;
}

BotDecision BestRun(const PitchView& view, Vec3 goal) {
    constexpr int kWays = 9;
    constexpr float kBetween = 22.5f, kAhead = 10, kSeconds = 0.8f, kTackled = 1, kFree = 9;
    BotDecision best{.to = goal, .worth = kNever};
    const Vec3 from = view.me->at, ahead = Normalized(Flat(goal - from));
    for (int i = 0; i < kWays; ++i) {
        const Vec3 to = from + AroundY(kBetween * float(i - kWays / 2)) * ahead * kAhead;
        const bool isInside = std::abs(to.x) < 96 && std::abs(to.z) < 56;
        const float room = isInside ? InverseLerp(kTackled, kFree, RoomBeside(view, from, to, kSeconds)) : 0;
        const float worth = WorthOfTrying(isInside ? 0.2f + 0.8f * room : 0, to, goal);
        if (worth > best.worth) best = {Deed::Run, to, worth, room == 1};
    }
    return best;
}

bool IsOnWing(Vec3 place, Vec3 goal) {
    constexpr float kWingBegins = 16;
    return place.x * goal.x > 0 && std::abs(place.z) > kWingBegins;
}

/// Where to take the ball: to the goal or, if the bot likes to cross and is on the wing, near the corner.
Vec3 WishFor(const PitchView& view, const BotProfile& skill, Vec3 goal) {
    constexpr float kNearLine = 0.82f, kAside = 38;  // fraction of the half's length; units
    const Vec3 me = view.me->at;
    return skill.crosses && IsOnWing(me, goal) ? Vec3(goal.x * kNearLine, 0, std::copysign(kAside, me.z)) : goal;
}

/// The pass from the wing to the teammate with the most room in the box, or empty if nobody is there.
std::optional<BotDecision> BestCross(const PitchView& view, Vec3 goal) {
    // kFrom and kBox are fractions of the half's length.
    constexpr float kFrom = 0.55f, kBox = 0.66f, kBoxHalfWidth = 20, kSeconds = 0.5f;
    std::optional<BotDecision> best;
    if (!IsOnWing(view.me->at, goal) || view.me->at.x / goal.x < kFrom) return best;
    for (const PitchView::Footballer& mate : view.footballers) {
        const bool isInBox = mate.at.x / goal.x > kBox && std::abs(mate.at.z) < kBoxHalfWidth;
        if (!mate.isOurs || mate.isKeeper || !isInBox) continue;
        const float room = RoomBeside(view, mate.at, mate.at, kSeconds);
        if (!best || room > best->worth) best = {.deed = Deed::Cross, .to = mate.at, .worth = room, .mate = mate.who};
    }
    return best;
}

BotDecision Shot(const PitchView& view, const BotProfile& skill, Vec3 goal) {
    constexpr float kNear = 24, kMiddling = 32, kOfNear = 0.26f, kOfMiddling = 0.16f, kBlocked = 0.5f, kInTheWay = 1.5f;
    const Vec3 from = view.me->at, corner = FreeCorner(view, goal);
    const float distance = glm::distance(from, goal);
    if (distance > skill.shootsFrom) return {Deed::Shoot, corner, kNever};
    const float goesIn = distance < kNear ? kOfNear : distance < kMiddling ? kOfMiddling : skill.longShots;
    const float front = std::abs(Normalized(Flat(goal - from)).x);
    float free = 1;
    for (const PitchView::Footballer& man : view.footballers) {
        if (!man.isOurs && !man.isKeeper && ToSegment(man.at, from, corner) < kInTheWay) free = kBlocked;
    }
    return {Deed::Shoot, corner, goesIn * front * free};
}

}  // namespace

Vec3 FreeCorner(const PitchView& view, Vec3 goal) {
    constexpr float kAside = 4.5f;
    const PitchView::Footballer* keeper = view.TheirKeeper();
    const float middle = keeper ? keeper->at.z : 0;
    return goal + Vec3(0, 0, middle > 0 ? -kAside : kAside);
}

std::optional<BotDecision> BestPass(const PitchView& view, Vec3 goal) {
    constexpr float kNearest = 8, kFarthest = 55, kPace = 28, kClose = 1, kFree = 7, kLost = 1, kSafe = 5;
    std::optional<BotDecision> best;
    for (const PitchView::Footballer& mate : view.footballers) {
        const float distance = glm::distance(mate.at, view.me->at);
        if (!mate.isOurs || mate.isKeeper || distance < kNearest || distance > kFarthest) continue;
        const float seconds = distance / kPace;
        const Vec3 to = mate.PositionIn(seconds);
        const float room = InverseLerp(kClose, kFree, RoomBeside(view, to, to, seconds));
        const float way =
            InverseLerp(kLost, kSafe, RoomBeside(view, view.me->at, Lerp(view.me->at, to, 0.8f), seconds));
        const float worth = WorthOfTrying(0.1f + 0.8f * room * way, to, goal);
        if (!best || worth > best->worth) best = {.deed = Deed::Pass, .to = to, .worth = worth, .mate = mate.who};
    }
    return best;
}

BotDecision BotDecision::Of(const PitchView& view, const BotProfile& skill, Vec3 goal, Random& random) {
    if (!skill.weighs) {
        const bool isNear = glm::distance(view.me->at, goal) < skill.shootsFrom;
        if (isNear && random.Value() < skill.shootsOnce) return {Deed::Shoot, FreeCorner(view, goal)};
        const auto pass = random.Value() < skill.passesOnce ? BestPass(view, goal) : std::nullopt;
        return pass.value_or(BotDecision{Deed::Run, goal});
    }
    if (const auto cross = skill.crosses ? BestCross(view, goal) : std::nullopt) return *cross;
    const Vec3 wish = WishFor(view, skill, goal);
    BotDecision choices[] = {BestRun(view, wish), BestPass(view, wish).value_or(BotDecision{.worth = kNever}),
                             Shot(view, skill, goal)};
    for (BotDecision& choice : choices) choice.worth *= 1 + random.Range(-skill.misjudges, skill.misjudges);
    return *std::ranges::max_element(choices, {}, &BotDecision::worth);
}

}  // namespace Corvane::KeldarFootball
