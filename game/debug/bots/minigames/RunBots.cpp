// Bots for mini-games in which the footballer runs from target to target, such as coins, gates or dummies.

#include "game/debug/bots/LevelBot.h"
#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {

class TargetRunBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override {
        const Object& field = level.LevelData().GetObject();
        const Object* fence = field.FindDescendant("Fence");
        const Vec3 middle = (fence ? *fence : field).Position();
        while (true) {
            const std::optional<Vec3> target = NearestTarget(level);
            if (target) level.RunTo(IsTooCloseToTurn(level, *target) ? middle : *target);
            co_await NextFrame();
        }
    }

private:
    static constexpr int kTargetZone = 1;

    /// Whether a point is so close beside or behind the footballer that he would circle it forever. If so, he has to
    /// run to the middle first.
    static bool IsTooCloseToTurn(const LevelContext& level, Vec3 position) {
        constexpr float kTurningRoom = 5, kMaxAngle = 50;
        const Vec3 offset = position - Flat(level.ControlledFootballer().Position());
        return glm::length(offset) < kTurningRoom &&
               AngleBetween(offset, level.ControlledFootballer().Forward()) > kMaxAngle;
    }

    /// The nearest target, or empty if there is none. Targets behind the footballer count as farther away, because
    /// turning takes time.
    static std::optional<Vec3> NearestTarget(const LevelContext& level) {
        constexpr float kTurnCost = 0.05f;  // extra distance for turning, in units per degree
        std::optional<Vec3> best;
        float shortest = std::numeric_limits<float>::max();
        const Vec3 ownPosition = Flat(level.ControlledFootballer().Position());
        const float heading = level.ControlledFootballer().GetObject().Heading();
        level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.intData != kTargetZone || !zone.GetObject().IsActive()) return;
            const auto* dummy = zone.GetObject().GetInChildren<Target>();
            const Vec3 position = Flat(dummy ? dummy->GetObject().Position() : zone.GetObject().Position());
            const float distance = glm::distance(ownPosition, position) +
                                   kTurnCost * std::abs(DeltaAngle(heading, Yaw(position - ownPosition)));
            if (distance < shortest) best = position, shortest = distance;
        });
        return best;
    }
};

struct CollectCoinsCareerBot final : TargetRunBot {
    CollectCoinsCareerBot() { scriptName = "CollectCoinsCareer"; }
};
struct ConesRunCareerBot final : TargetRunBot {
    ConesRunCareerBot() { scriptName = "ConesRunCareer"; }
};
struct WreckfestCareerBot final : TargetRunBot {
    WreckfestCareerBot() { scriptName = "WreckfestCareer"; }
};

const Registration<LevelBot, CollectCoinsCareerBot> kCollectCoinsCareerBot;
const Registration<LevelBot, ConesRunCareerBot> kConesRunCareerBot;
const Registration<LevelBot, WreckfestCareerBot> kWreckfestCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
