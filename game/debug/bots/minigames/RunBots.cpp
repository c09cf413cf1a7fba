// Bots that run from one thing to the next: coins, gates, dummies.

#include "game/debug/bots/LevelBot.h"
#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {

class HarvestBot : public LevelBot {
public:
    Routine Play(const LevelView& level) override {
        const Object& field = level.Script().GetObject();
        const Object* fence = field.FindDeep("Fence");
        const Vec3 middle = (fence ? *fence : field).Position();
        while (true) {
            const std::optional<Vec3> wish = Nearest(level);
            if (wish) level.RunTo(IsBesideHim(level, *wish) ? middle : *wish);
            co_await NextFrame();
        }
    }

private:
    static constexpr int kWorthIt = 1;

    /// True if a place is too close to turn to. He would circle it forever, so he runs on and comes back.
    static bool IsBesideHim(const LevelView& level, Vec3 place) {
        constexpr float kTurningRoom = 5, kAhead = 50;
        const Vec3 way = place - Flat(level.ControlledFootballer().Position());
        return glm::length(way) < kTurningRoom && AngleBetween(way, level.ControlledFootballer().Forward()) > kAhead;
    }

    /// The nearest place. Places behind him count as farther away, because a turn takes time.
    static std::optional<Vec3> Nearest(const LevelView& level) {
        constexpr float kTurn = 0.05f;  // units per degree
        std::optional<Vec3> best;
        float least = std::numeric_limits<float>::max();
        const Vec3 man = Flat(level.ControlledFootballer().Position());
        const float heading = level.ControlledFootballer().GetObject().Heading();
        level.Script().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.intData != kWorthIt || !zone.GetObject().IsActive()) return;
            const auto* dummy = zone.GetObject().GetInChildren<Target>();
            const Vec3 place = Flat(dummy ? dummy->GetObject().Position() : zone.GetObject().Position());
            const float way = glm::distance(man, place) + kTurn * std::abs(DeltaAngle(heading, Yaw(place - man)));
            if (way < least) best = place, least = way;
        });
        return best;
    }
};

struct CollectCoinsCareerBot final : HarvestBot {
    CollectCoinsCareerBot() { script = "CollectCoinsCareer"; }
};
struct ConesRunCareerBot final : HarvestBot {
    ConesRunCareerBot() { script = "ConesRunCareer"; }
};
struct WreckfestCareerBot final : HarvestBot {
    WreckfestCareerBot() { script = "WreckfestCareer"; }
};

const Registration<LevelBot, CollectCoinsCareerBot> kCollectCoinsCareerBot;
const Registration<LevelBot, ConesRunCareerBot> kConesRunCareerBot;
const Registration<LevelBot, WreckfestCareerBot> kWreckfestCareerBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
