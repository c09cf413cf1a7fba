// Bots for races. They collect coins until the next gate opens, and avoid all obstacles.

#include "game/debug/bots/ZoneAvoidingBot.h"
#include "game/training/minigames/Obstacle.h"

namespace Corvane::KeldarFootball {

namespace {

class RaceBot : public ZoneAvoidingBot {
public:
    RaceBot() { finishZoneNumber = 2; }

private:
    static bool IsMinigoal(const PratciseCheckpoint& zone) { return zone.checkpointType == CheckpointType::Minigoal; }
    bool MustAvoid(const PratciseCheckpoint& zone) const override { return zone.intData < 0 && !IsMinigoal(zone); }

    /// Rates a run by how much closer it gets to the current target, which is a coin, a gate or the ball.
    float EvaluateRun(Vec3 from, Vec3 to) const override {
        if (!runTarget) return ZoneAvoidingBot::EvaluateRun(from, to);
        return glm::distance(from, *runTarget) - glm::distance(to, *runTarget);
    }
    bool IsAtTarget(Vec3 position) const override {
        constexpr float kPickupDistance = 1.5f;
        return runTarget && glm::distance(position, *runTarget) < kPickupDistance;
    }

    void UpdatePlan(const LevelContext& level) override {
        const Vec3 ownPosition = Flat(level.ControlledFootballer().Position());
        runTarget = NextOpening(level, ownPosition);
        if (!runTarget) runTarget = NextCoin(level, ownPosition);
        const BallController& ball = level.Ball();
        const bool ballWaits = ball.GetObject().IsActive() && !ball.HasOwner() && ball.ObtainCollider()->IsActive();
        if (!runTarget && ballWaits) runTarget = Flat(ball.Position());
        if (runTarget && IsTooCloseToTurn(level.ControlledFootballer().GetObject(), *runTarget - ownPosition))
            runTarget = ownPosition + runDirection * kRunOnDistance;
        preferredDirection = runTarget ? Normalized(*runTarget - ownPosition) : kRight;
    }

    /// Whether a point is so close beside or behind the footballer that he would circle it forever. If so, he has to
    /// run on and come back.
    static bool IsTooCloseToTurn(const Object& footballer, Vec3 offset) {
        constexpr float kNearDistance = 6, kSideAngle = 60;
        return glm::length(offset) < kNearDistance &&
               std::abs(DeltaAngle(footballer.Heading(), Yaw(offset))) > kSideAngle;
    }

    /// The next opening in the lines that block the course, or empty if there is none.
    static std::optional<Vec3> NextOpening(const LevelContext& level, Vec3 ownPosition) {
        std::optional<Vec3> next;
        level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            const Vec3 position = Flat(zone.GetObject().Position());
            const bool isAhead = zone.GetObject().Name() == "Opening" && position.x > ownPosition.x;
            if (isAhead && (!next || position.x < next->x)) next = position;
        });
        return next;
    }

    /// The nearest coin in the next section of the course that still has coins, or empty if there are none left.
    static std::optional<Vec3> NextCoin(const LevelContext& level, Vec3 ownPosition) {
        std::optional<Vec3> best;
        const Obstacle* first = nullptr;
        level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.intData != Obstacle::kGoodZone || IsMinigoal(zone) || !zone.GetObject().IsActive()) return;
            const auto* piece = zone.GetObject().GetInParents<Obstacle>();
            const Vec3 position = Flat(zone.GetObject().Position());
            if (!first) first = piece;
            if (piece == first && (!best || glm::distance(position, ownPosition) < glm::distance(*best, ownPosition)))
                best = position;
        });
        return best;
    }

    static constexpr float kRunOnDistance = 10;
    std::optional<Vec3> runTarget;
};

/// A bot that runs the course, and shoots whenever it has a ball.
class CrossRaceCareerBot final : public RaceBot {
public:
    CrossRaceCareerBot() { scriptName = "CrossRaceCareer"; }
    Routine Play(const LevelContext& level) override {
        while (true) {
            co_await RaceBot::Play(level);
            co_await level.ShootAt(level.LevelData().GetObject().FindDescendant("Goal")->Position());
            co_await NextFrame();
        }
    }

private:
    bool ShouldStopRunning(const LevelContext& level) const override { return level.ControlledFootballer().HasBall(); }
};
struct EnemyRaceCareerBot final : RaceBot {
    EnemyRaceCareerBot() { scriptName = "EnemyRaceCareer"; }
};

struct ObstacleFieldRunBot final : RaceBot {
    ObstacleFieldRunBot() { scriptName = "ObstacleFieldRun", runSpeed = 12; }
};
struct ObstacleRunCareer2Bot final : RaceBot {
    ObstacleRunCareer2Bot() { scriptName = "ObstacleRunCareer2", runSpeed = 12, lookaheadTime = 1; }
};
struct ObstacleRunCareerBot final : RaceBot {
    ObstacleRunCareerBot() { scriptName = "ObstacleRunCareer", runSpeed = 12, lookaheadTime = 1; }
};

const Registration<LevelBot, ObstacleFieldRunBot> kObstacleFieldRunBot;
const Registration<LevelBot, ObstacleRunCareerBot> kObstacleRunCareerBot;
const Registration<LevelBot, ObstacleRunCareer2Bot> kObstacleRunCareer2Bot;
const Registration<LevelBot, CrossRaceCareerBot> kCrossRaceCareerBot;
const Registration<LevelBot, EnemyRaceCareerBot> kEnemyRaceCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
