// Bots for mini-games in which the player takes one shot after another at a target.

#include "game/debug/bots/minigames/AimedKick.h"
#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {

class ShotGameBot : public LevelBot {
public:
    explicit ShotGameBot(std::string_view name, float maxPower = 1) : maxPower(maxPower) { scriptName = name; }

    Routine Play(const LevelContext& level) override {
        constexpr float kObservationTime = 0.3f, kKickTimeout = 2;
        const Clock& clock = level.pratciseGame->GetWorld().clock;
        while (true) {
            co_await Until([&] { return level.pratciseGame->canShoot && !level.Ball().IsMoving(); });
            const Vec3 before = FindMark(level);
            co_await Seconds(kObservationTime);
            const Vec3 now = FindMark(level), drift = (now - before) / kObservationTime;
            const Vec3 mark = PredictMark(now, drift * FlightTime(level));
            co_await KickThrough(level, mark, maxPower);
            const double end = clock.Time() + kKickTimeout;
            co_await Until([&] { return level.Ball().IsMoving() || clock.Time() > end; });
        }
    }

protected:
    virtual Vec3 FindMark(const LevelContext& level) const {
        const PratciseCheckpoint* zone = level.NextCheckpoint();
        return zone ? zone->GetObject().Position() : Vec3(100, 2, 0);
    }
    /// The predicted position of a moving target when the ball arrives: its current position plus its expected
    /// movement. Override this for targets that reverse direction.
    virtual Vec3 PredictMark(Vec3 mark, Vec3 offset) const { return mark + offset; }

private:
    /// The time from the bot's decision to shoot until the ball arrives, in seconds.
    static float FlightTime(const LevelContext& level) {
        return (level.UsesSwipes() ? 1.6f : 2.1f) + level.TouchReactionDelay();
    }

    const float maxPower;
};

struct TargetShootCareerBot final : ShotGameBot {
    TargetShootCareerBot() : ShotGameBot("TargetShootCareer", 0.8f) {}
};
struct TargetShootCareer4Bot final : ShotGameBot {
    TargetShootCareer4Bot() : ShotGameBot("TargetShootCareer4", 0.6f) {}
};
/// A bot that shoots at a moving target, which turns back at the edges of the goal.
struct TargetShootCareer2Bot final : ShotGameBot {
    TargetShootCareer2Bot() : ShotGameBot("TargetShootCareer2") {}

    Vec3 PredictMark(Vec3 mark, Vec3 offset) const override {
        const auto turned = [](float place, float low, float high) {
            return place < low ? 2 * low - place : place > high ? 2 * high - place : place;
        };
        const Vec3 later = mark + offset;
        return {mark.x, turned(later.y, 2, 3), turned(later.z, -5.5f, 5.5f)};
    }
};

/// A bot that shoots at the farthest goal, because it gives the most points. If its touches are imprecise, it chooses a
/// closer goal in every other attempt.
struct MiniGoalsCareerBot final : ShotGameBot {
    MiniGoalsCareerBot() : ShotGameBot("MiniGoalsCareer") {}

    Vec3 FindMark(const LevelContext& level) const override {
        Vec3 mark{0};
        int bestScore = 0;
        const int maxScore =
            level.touches.HasReactionDelay() && level.pratciseGame->Judge().currentAttempt % 2 == 0 ? 2 : 3;
        level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.IsActive() && zone.intData > bestScore && zone.intData <= maxScore)
                bestScore = zone.intData, mark = zone.GetObject().Position();
        });
        return mark + kUp;
    }
};

/// A bot that shoots at the nearest target that is still standing.
class FallingTargetsBot : public ShotGameBot {
public:
    FallingTargetsBot(std::string_view name, std::string_view partName) : ShotGameBot(name), targetPart(partName) {}

protected:
    Vec3 FindMark(const LevelContext& level) const override {
        const Vec3 from = level.Ball().Position();
        Vec3 nearest(1000);
        level.LevelData().GetObject().ForEach<Target>([&](const Target& target) {
            const Vec3 position = target.GetObject().Find(targetPart)->Position();
            const bool stands = target.IsActive() && !target.IsMarked();
            if (stands && glm::distance(position, from) < glm::distance(nearest, from)) nearest = position;
        });
        return nearest;
    }

private:
    std::string_view targetPart;  // name of the part of the target to aim at
};
struct PanakShootingCareerBot final : FallingTargetsBot {
    PanakShootingCareerBot() : FallingTargetsBot("PanakShootingCareer", "Legs") {}
};
struct ShootingRangeCareerBot final : FallingTargetsBot {
    ShootingRangeCareerBot() : FallingTargetsBot("ShootingRangeCareer", "Ball") {}
};

const Registration<LevelBot, TargetShootCareerBot> kTargetShootCareerBot;
const Registration<LevelBot, TargetShootCareer4Bot> kTargetShootCareer4Bot;
const Registration<LevelBot, TargetShootCareer2Bot> kTargetShootCareer2Bot;
const Registration<LevelBot, MiniGoalsCareerBot> kMiniGoalsCareerBot;
const Registration<LevelBot, PanakShootingCareerBot> kPanakShootingCareerBot;
const Registration<LevelBot, ShootingRangeCareerBot> kShootingRangeCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
