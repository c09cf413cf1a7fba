#include "game/debug/bots/minigames/AimedKick.h"

#include "game/control/touch/SwipeAim.h"
#include "game/control/widgets/PowerBooster.h"
#include "game/debug/bots/TurnArrow.h"
#include "game/pitch/flight/BallTrajectory.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kSwipeSeconds = 0.2f;  // quick: nothing of its force is lost

/// How far above or below a mark a kick passes.
float Miss(const KickRules& rules, Vec3 from, Vec3 velocity, Vec3 mark) {
    const float way = glm::distance(Flat(from), Flat(mark));
    float height = -100;  // it does not get there
    const auto isThere = [&](Vec3 point) {
        const bool isPast = glm::distance(Flat(from), Flat(point)) >= way;
        if (isPast) height = point.y;
        return isPast;
    };
    BallTrajectory(rules.ball, KickType::Shot)
        .KdeSkonci(
            from, velocity, [](const BallTrajectoryPoint&) {}, isThere);
    return std::abs(height - mark.y);
}

// ---- By button: the arrow says where, the bar how hard ----

Routine KickByArrow(const LevelView& level, Vec3 mark) {
    constexpr float kBarASecond = 1.5f, kSpan = 60;
    const KickRules& rules = level.Ball().Movement()->rules;
    const PenaltyArrow& arrow = *level.host->penaltyArrow;
    const Vec3 from = level.Ball().Position(), way = Normalized(Flat(mark - from));
    float power = 0, elevation = 0, least = std::numeric_limits<float>::max();
    for (const float bar : {0.6f, 0.8f, 0.4f}) {
        for (float angle = arrow.ClampY(0); angle <= arrow.ClampY(90); ++angle) {
            const float strength = float(SetPieceAim::Power(bar, kSpan)) / 100;
            const float miss =
                Miss(rules, from, rules.GetAngleShotVelocity(angle, strength, way, KickType::Shot), mark);
            if (miss < least - 0.3f) least = miss, power = bar, elevation = angle;
        }
    }
    co_await TurnArrow(level.thumbs, {Yaw(way) - Yaw(arrow.Pointing(0)), elevation + 0.5f});
    co_await level.thumbs.Hold("Controls/Shoot", power / kBarASecond, 1);
}

// ---- By swipe ----

/// A point of the screen in layout units from its middle, as thumbs take it.
Vec2 InLayout(Vec2 pixel, Vec2 screen) { return (pixel - screen * 0.5f) / std::min(screen.x / 1920, screen.y / 1080); }

/// Its length says how hard and how high, its direction where to.
Routine KickBySwipe(const LevelView& level, Vec3 mark) {
    constexpr float kWeakest = 0.1f;
    const KickRules& rules = level.Ball().Movement()->rules;
    const Camera& eye = *Camera::Main(level.host->GetWorld());
    const Vec3 from = level.Ball().Position();
    float power = 0, least = std::numeric_limits<float>::max();
    for (float bar = 0.1f; bar <= 1; bar += 0.05f) {
        const Vec3 velocity =
            rules.DetermineShotPower(from, Flat(mark) + kUp * from.y, Lerp(kWeakest, 1, bar), 1, false);
        const float miss = Miss(rules, from, velocity, mark);
        if (miss < least) least = miss, power = bar;
    }
    const bool isToRight = mark.x > from.x;
    const Branka& goal = *Stadium::Instance()->GetBranka(isToRight ? FieldSide::Right : FieldSide::Left);
    const SwipeAim::Frame frame{{goal.GetCorner(0), goal.GetCorner(1), goal.GetCorner(2), goal.GetCorner(3)}, -kRight};
    const Vec2 start(eye.WorldToScreen(from));
    float low = -80, high = 80;  // degrees beside straight up
    const auto end = [&](float angle) {
        const float length = power * level.host->powerBooster->MaxSwipeViewportDistance() * eye.PixelSize().x;
        return start + Vec2(std::sin(Radians(angle)), std::cos(Radians(angle))) * length;
    };
    while (high - low > 0.1f) {
        const float middle = (low + high) / 2;
        const Vec3 way = SwipeAim(eye, start, end(middle)).FindFreeKickPoint(frame, power, true).point - from;
        const bool isTooFarRight = glm::cross(Flat(mark - from), Flat(way)).y > 0;
        (isTooFarRight ? high : low) = middle;
    }
    co_await level.thumbs.Swipe(InLayout(start, eye.PixelSize()), InLayout(end(low), eye.PixelSize()), kSwipeSeconds,
                                1);
}

/// Straight to a point in the plane of the goal. The ball comes in higher than the swipe ended, by its force.
Routine KickPenalty(const LevelView& level, Vec3 mark) {
    const KickRules& rules = level.Ball().Movement()->rules;
    const Vec3 from = level.Ball().Position();
    Vec3 best = mark;
    float least = std::numeric_limits<float>::max();
    for (float height = 0.5f; height < 8; height += 0.25f) {
        const Vec3 end(mark.x, height, mark.z);
        const float miss = Miss(rules, from, rules.DeterminePenaltyShotPower(from, end, 0.8f), mark);
        if (miss < least) least = miss, best = end;
    }
    co_await level.thumbs.Swipe(from, best, kSwipeSeconds, 1);
}

}  // namespace

Routine KickThrough(const LevelView& level, Vec3 mark) {
    const bool isPenalty = level.host->mode == PratciseGameMode::PenaltyAttacking;
    return !level.Swipes() ? KickByArrow(level, mark) : isPenalty ? KickPenalty(level, mark) : KickBySwipe(level, mark);
}

}  // namespace Corvane::KeldarFootball
