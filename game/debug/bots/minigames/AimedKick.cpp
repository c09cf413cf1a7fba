#include "game/debug/bots/minigames/AimedKick.h"

#include "engine/physics/Collider.h"
#include "game/control/touch/SwipeAim.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/debug/bots/TurnArrow.h"
#include "game/pitch/flight/BallTrajectory.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {

/// Something that stands on the way to a mark.
struct Hurdle {
    float way = 0, top = 0;
};

std::vector<Hurdle> FindHurdles(const LevelView& level, Vec3 mark) {
    constexpr float kBall = 0.6f, kAtMark = 2;
    const Vec3 from = level.Ball().Position(), ahead = Normalized(Flat(mark - from));
    const float length = glm::distance(Flat(from), Flat(mark));
    std::vector<Hurdle> hurdles;
    level.Script().GetObject().ForEach<Target>([&](const Target& thing) {
        const auto* box = thing.GetObject().Get<Collider>();
        if (!box || !thing.IsActive()) return;
        const Bounds bounds = box->WorldBounds();
        const Vec3 offset = Flat(bounds.Center() - from);
        const float way = glm::dot(offset, ahead), half = glm::length(Flat(bounds.Size())) / 2;
        const bool isInTheWay = way > 1 && way < length - kAtMark && glm::length(offset - ahead * way) < half + kBall;
        if (isInTheWay) hurdles.push_back({way, bounds.max.y + kBall});
    });
    return hurdles;
}

/// How far above or below a mark a kick passes; much too far when something is in its way.
float Miss(const KickRules& rules, Vec3 from, Vec3 velocity, Vec3 mark, std::span<const Hurdle> hurdles) {
    constexpr float kMuch = 100;
    const float length = glm::distance(Flat(from), Flat(mark));
    float height = -kMuch;
    bool isBlocked = false;
    const auto isThere = [&](Vec3 point) {
        const float way = glm::distance(Flat(from), Flat(point));
        isBlocked |= std::ranges::any_of(
            hurdles, [&](const Hurdle& hurdle) { return std::abs(way - hurdle.way) < 1.5f && point.y < hurdle.top; });
        if (way >= length) height = point.y;
        return way >= length;
    };
    BallTrajectory(rules.ball, KickType::Shot)
        .KdeSkonci(
            from, velocity, [](const BallTrajectoryPoint&) {}, isThere);
    return isBlocked ? kMuch : std::abs(height - mark.y);
}

/// A person does not know so well how a ball flies.
Vec3 Misjudged(const LevelView& level, Vec3 mark) {
    constexpr float kNear = 1.6f, kMoreAUnit = 0.02f, kHeights = 1.4f;  // those are harder to judge
    const Vec3 from = level.Ball().Position(), way = Flat(mark - from);
    const float reach = kNear + kMoreAUnit * glm::length(way);
    Random& random = level.host->GetWorld().random;
    const float aside = random.Range(-reach, reach), above = random.Range(-reach, reach) * kHeights;
    return mark + glm::cross(kUp, Normalized(way)) * aside + kUp * above;
}

// ---- By button: the arrow says where, the bar how hard ----

Routine KickByArrow(const LevelView& level, Vec3 mark) {
    constexpr float kBarASecond = 1.5f, kSpan = 60;
    const KickRules& rules = level.Ball().Movement()->rules;
    const std::vector<Hurdle> hurdles = FindHurdles(level, mark);
    const PenaltyArrow& arrow = *level.host->penaltyArrow;
    const Vec3 from = level.Ball().Position(), way = Normalized(Flat(mark - from));
    float power = 0, elevation = 0, least = std::numeric_limits<float>::max();
    for (const float bar : {0.6f, 0.8f, 1.0f, 0.4f}) {
        for (float angle = arrow.ClampY(0); angle <= arrow.ClampY(90); ++angle) {
            const float strength = float(SetPieceAim::Power(bar, kSpan)) / 100;
            const float miss =
                Miss(rules, from, rules.GetAngleShotVelocity(angle, strength, way, KickType::Shot), mark, hurdles);
            if (miss < least - 0.3f) least = miss, power = bar, elevation = angle;
        }
    }
    co_await TurnArrow(level.thumbs, {Yaw(way) - Yaw(arrow.Pointing(0)), elevation + 0.5f});
    co_await level.thumbs.Hold("Controls/Shoot", power / kBarASecond, 1);
}

// ---- By swipe ----

constexpr float kSwipeSeconds = 0.2f;  // quick: nothing of its force is lost
constexpr float kWeakest = 0.1f;       // the power of the shortest swipe

/// How far a swipe fills the bar. It counts from the frame in which it is longer than a tap may be, until the last one
/// before the finger is lifted.
float BarOf(const LevelView& level, float pixels) {
    constexpr float kTap = 1 / 15.0f;
    constexpr int kFrames = int(kSwipeSeconds / Clock::kFrame + 0.5f);
    const float full =
        level.host->powerBooster->MaxSwipeViewportDistance() * level.host->GetWorld().Use<Screen>().size.x;
    const int lost = int(kTap * full / (pixels / float(kFrames))) + 2;
    return Clamp01(pixels * (1 - float(lost) / float(kFrames)) / full);
}

/// A point of the screen in layout units from its middle, as thumbs take it.
Vec2 InLayout(Vec2 pixel, Vec2 screen) { return (pixel - screen * 0.5f) / std::min(screen.x / 1920, screen.y / 1080); }

/// Its length says how hard and how high, its direction where to.
Routine KickBySwipe(const LevelView& level, Vec3 mark) {
    const KickRules& rules = level.Ball().Movement()->rules;
    const std::vector<Hurdle> hurdles = FindHurdles(level, mark);
    const Camera& eye = *Camera::Main(level.host->GetWorld());
    const Vec2 screen = level.host->GetWorld().Use<Screen>().size;
    const Vec3 from = level.Ball().Position();
    float length = 0, power = 0, least = std::numeric_limits<float>::max();
    for (float pixels = 0.05f * screen.x; pixels < 0.6f * screen.x; pixels += 0.005f * screen.x) {
        const float bar = BarOf(level, pixels);
        const Vec3 velocity =
            rules.DetermineShotPower(from, Flat(mark) + kUp * from.y, Lerp(kWeakest, 1, bar), 1, false);
        const float miss = Miss(rules, from, velocity, mark, hurdles);
        if (miss < least) least = miss, length = pixels, power = bar;
    }
    const bool isToRight = mark.x > from.x;
    const Branka& goal = *Stadium::Instance()->GetBranka(isToRight ? FieldSide::Right : FieldSide::Left);
    const SwipeAim::Frame frame{{goal.GetCorner(0), goal.GetCorner(1), goal.GetCorner(2), goal.GetCorner(3)}, -kRight};
    const Vec2 start(eye.WorldToScreen(from));
    const auto end = [&](float angle) {
        return start + Vec2(std::sin(Radians(angle)), std::cos(Radians(angle))) * length;
    };
    float low = -80, high = 80;  // degrees beside straight up
    while (high - low > 0.1f) {
        const float middle = (low + high) / 2;
        const Vec3 way = SwipeAim(eye, start, end(middle)).FindFreeKickPoint(frame, power, true).point - from;
        const bool isTooFarRight = glm::cross(Flat(mark - from), Flat(way)).y > 0;
        (isTooFarRight ? high : low) = middle;
    }
    co_await level.thumbs.Swipe(InLayout(start, screen), InLayout(end(low), screen), kSwipeSeconds, 1);
}

/// Straight to a point in the plane of the goal. The ball comes in higher or lower than the swipe ended, by its force.
Routine KickPenalty(const LevelView& level, Vec3 mark, float mostPower) {
    constexpr float kPlane = 100;
    const KickRules& rules = level.Ball().Movement()->rules;
    const std::vector<Hurdle> hurdles = FindHurdles(level, mark);
    const Camera& eye = *Camera::Main(level.host->GetWorld());
    const Vec3 from = level.Ball().Position();
    const float across = from.z + (mark.z - from.z) * (kPlane - from.x) / (mark.x - from.x);
    Vec3 best = mark;
    float least = std::numeric_limits<float>::max();
    for (float height = 0.5f; height < 8; height += 0.1f) {
        const Vec3 end(kPlane, height, across);
        const float bar = BarOf(level, glm::distance(Vec2(eye.WorldToScreen(from)), Vec2(eye.WorldToScreen(end))));
        const Vec3 velocity = rules.DeterminePenaltyShotPower(from, end, Lerp(kWeakest, 1, bar) * mostPower);
        const float miss = Miss(rules, from, velocity, mark, hurdles);
        if (miss < least) least = miss, best = end;
    }
    co_await level.thumbs.Swipe(from, best, kSwipeSeconds, 1);
}

}  // namespace

Routine KickThrough(const LevelView& level, Vec3 mark, float mostPower) {
    if (level.thumbs.IsClumsy()) mark = Misjudged(level, mark);
    if (!level.Swipes()) return KickByArrow(level, mark);
    const bool isPenalty = level.host->mode == PratciseGameMode::PenaltyAttacking;
    return isPenalty ? KickPenalty(level, mark, mostPower) : KickBySwipe(level, mark);
}

}  // namespace Corvane::KeldarFootball
