// Bots for mini-games in which the player shoots from a fixed spot.

#include "engine/draw/Models.h"
#include "game/debug/bots/minigames/AimedKick.h"
#include "game/debug/bots/minigames/OscillatingObjectPredictor.h"
#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {

/// Base class for bots that shoot repeatedly, whenever the level allows the next shot.
class RepeatShotBot : public LevelBot {
public:
    Routine Play(const LevelContext& level) override {
        constexpr float kSettlingTime = 0.5f, kKickTimeout = 2;
        const Clock& clock = level.pratciseGame->GetWorld().clock;
        while (true) {
            co_await Until([&] { return level.pratciseGame->canShoot && !level.Ball().IsMoving(); });
            co_await Seconds(kSettlingTime);
            co_await Shoot(level);
            const double end = clock.Time() + kKickTimeout;
            co_await Until([&] { return level.Ball().IsMoving() || clock.Time() > end; });
        }
    }

protected:
    virtual Routine Shoot(const LevelContext& level) = 0;
};

/// A bot that aims at the nearest pin. With perfect touches, it aims half a unit to the side, which knocks over the
/// most pins.
class BowlingBot : public RepeatShotBot {
public:
    explicit BowlingBot(std::string_view name) { scriptName = name; }

protected:
    Routine Shoot(const LevelContext& level) override {
        const Vec3 beside(0, 0.8f, level.touches.HasReactionDelay() ? 0 : 0.5f);
        const Vec3 ball = level.Ball().Position();
        Vec3 first(1000);
        level.LevelData().GetObject().ForEach<Target>([&](const Target& target) {
            const Vec3 position = target.GetObject().Position();
            if (target.IsActive() && glm::distance(position, ball) < glm::distance(first, ball)) first = position;
        });
        return KickThrough(level, Flat(first) + beside);
    }
};
struct BowlingCareerBot final : BowlingBot {
    BowlingCareerBot() : BowlingBot("BowlingCareer") {}
};
struct TargetShootCareer3Bot final : BowlingBot {
    TargetShootCareer3Bot() : BowlingBot("TargetShootCareer3") {}
};

/// A bot that shoots at the glowing box. Unless its touches are imprecise, it waits until no dummy would block the
/// shot.
class BoxShootCareerBot final : public RepeatShotBot {
public:
    BoxShootCareerBot() { scriptName = "BoxShootCareer"; }

protected:
    Routine Shoot(const LevelContext& level) override {
        constexpr Color kGreen{0, 1, 0};
        const Object& root = level.LevelData().GetObject();
        Vec3 mark{0};
        root.ForEach<Model>([&](const Model& part) {
            if (part.tint == kGreen) mark = part.GetObject().Position();
        });
        KickScheduler scheduler(level, level.Ball().Position(), mark);
        for (const char* name : {"Dummy0", "Dummy1"}) scheduler.AddObstacle(*root.FindDescendant(name), 0.7f);
        co_await KickThrough(level, mark, 1, level.touches.HasReactionDelay() ? nullptr : &scheduler);
    }
};

const Registration<LevelBot, BowlingCareerBot> kBowlingCareerBot;
const Registration<LevelBot, TargetShootCareer3Bot> kTargetShootCareer3Bot;
const Registration<LevelBot, BoxShootCareerBot> kBoxShootCareerBot;

/// A bot that shoots past the wall and the goalkeeper, at the side of the goal that is farther from the ball.
class FreeKickBot : public LevelBot {
public:
    /// The bot aims at a point in the goal that is `height` units above the ground and `aside` units from the middle.
    FreeKickBot(std::string_view name, float height, float aside) : height(height), aside(aside) { scriptName = name; }

    Routine Play(const LevelContext& level) override {
        constexpr float kSettlingTime = 0.3f;
        co_await Seconds(kSettlingTime);
        const Object& root = level.LevelData().GetObject();
        const Vec3 from = level.Ball().Position(), mark(100, height, from.z > 0 ? -aside : aside);
        KickScheduler scheduler(level, from, mark);
        scheduler.AddObstacle(*root.FindDescendant("Wall"), 2.6f);
        if (const Object* keeper = root.FindDescendant("Keeper")) scheduler.AddObstacle(*keeper, 1.5f);
        co_await KickThrough(level, mark, 1, &scheduler);
    }

private:
    const float height, aside;
};
struct FreeKickMovingGKBot final : FreeKickBot {
    FreeKickMovingGKBot() : FreeKickBot("FreeKickMovingGK", 2.5f, 4) {}
};
struct FreeKickRealGKBot final : FreeKickBot {
    FreeKickRealGKBot() : FreeKickBot("FreeKickRealGK", 4.5f, 6) {}
};

const Registration<LevelBot, FreeKickMovingGKBot> kFreeKickMovingGKBot;
const Registration<LevelBot, FreeKickRealGKBot> kFreeKickRealGKBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
