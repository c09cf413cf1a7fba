// Finds a way to the finish between zones that he must not touch, most of which move.

#include <map>

#include "game/debug/bots/LevelBot.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

class GauntletBot : public LevelBot {
public:
    Routine Play(const LevelView& level) override {
        seen.clear();
        way = kRight;
        while (true) {
            Look(level);
            way = BestWay(level);
            level.thumbs.Push({way.x, way.z});
            co_await NextFrame();
        }
    }

protected:
    int finish = 1;    ///< its number; all others are red
    float speed = 15;  ///< that he thinks he has

private:
    struct Danger {
        Vec3 place{0}, velocity{0}, half{0};
        bool isSeen = false;
    };

    /// How fast something is, he knows from having watched it.
    void Look(const LevelView& level) {
        constexpr float kReach = 1.2f, kTrust = 0.1f;
        const Vec3 man = level.Man().Position();
        for (auto& [zone, danger] : seen) danger.isSeen = false;
        level.Script().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& zone) {
            if (zone.intData == finish) goal = {zone.GetObject().Position(), kZero, zone.Size() * 0.5f};
            if (zone.intData == finish || !zone.GetObject().IsActive()) return;
            const Vec3 place = Flat(zone.GetObject().Position()), half = Flat(zone.Size()) * 0.5f;
            if (!level.Sees(glm::clamp(man, place - half, place + half))) return;
            auto [known, isNew] = seen.try_emplace(&zone);
            Danger& danger = known->second;
            const Vec3 velocity = isNew ? kZero : (place - danger.place) * kFrames;
            danger = {place, Lerp(danger.velocity, velocity, kTrust), half + Vec3(kReach, 0, kReach), true};
        });
        std::erase_if(seen, [](const auto& known) { return !known.second.isSeen; });
    }

    /// The one that leads farthest within a moment; if none is free, the one that is free for longest.
    Vec3 BestWay(const LevelView& level) const {
        constexpr int kWays = 32;
        constexpr float kTurning = 2;
        Vec3 best = way;
        float most = std::numeric_limits<float>::lowest();
        for (int i = 0; i < kWays; ++i) {
            const Vec3 tried = FromYaw(float(i) * 360 / kWays);
            const float value = ValueOf(tried, level) + kTurning * glm::dot(tried, way);
            if (value > most) best = tried, most = value;
        }
        return best;
    }
    float ValueOf(Vec3 tried, const LevelView& level) const {
        constexpr float kStep = 0.08f, kHit = 1000, kComfort = 2, kFear = 6, kDetour = 1;
        const float ahead = level.thumbs.IsClumsy() ? 1 : 1.6f;  // seconds that he thinks of
        Vec3 at = Flat(level.Man().Position());
        const float start = at.x;
        float nearest = kComfort;
        for (float time = 0; time < ahead; time += kStep) {
            at += (time < level.Lead() ? way : tried) * (speed * kStep);
            for (const auto& [zone, danger] : seen) {
                const Vec3 beside = glm::abs(at - danger.place - danger.velocity * time) - danger.half;
                if (beside.x < 0 && beside.z < 0) return (time - ahead) * kHit;
                nearest = std::min(nearest, glm::length(glm::max(beside, kZero)));
            }
        }
        return at.x - start - (kComfort - nearest) * kFear - BesideFinish(at) * kDetour;
    }

    /// How far he would run past it if he went straight on from there.
    float BesideFinish(Vec3 at) const {
        constexpr float kWithin = 0.6f;  // of its width
        return std::max(std::abs(at.z - goal.place.z) - kWithin * goal.half.z, 0.0f);
    }

    static constexpr float kFrames = 60;  // a second
    Danger goal;
    std::map<const PratciseCheckpoint*, Danger> seen;
    Vec3 way = kRight;
};

struct MovementCareer2Bot final : GauntletBot {
    MovementCareer2Bot() { script = "MovementCareer2"; }
};
struct MovementCareer3Bot final : GauntletBot {
    MovementCareer3Bot() { script = "MovementCareer3"; }
};
struct InvadersBot final : GauntletBot {
    InvadersBot() { script = "Invaders", finish = 2; }
};
struct DeathOfWallBot final : GauntletBot {
    DeathOfWallBot() { script = "DeathOfWall", finish = 2; }
};
struct PianoTilesCareerBot final : GauntletBot {
    PianoTilesCareerBot() { script = "PianoTilesCareer", finish = 2, speed = 12; }
};

const Joins<LevelBot, MovementCareer2Bot> kFirst;
const Joins<LevelBot, MovementCareer3Bot> kSecond;
const Joins<LevelBot, InvadersBot> kThird;
const Joins<LevelBot, DeathOfWallBot> kFourth;
const Joins<LevelBot, PianoTilesCareerBot> kFifth;

}  // namespace

}  // namespace Corvane::KeldarFootball
