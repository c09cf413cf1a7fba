// Shots from a spot at what can be knocked over.

#include "engine/draw/Models.h"
#include "game/debug/bots/LevelBot.h"
#include "game/debug/bots/TurnArrow.h"
#include "game/training/host/Target.h"

namespace Corvane::KeldarFootball {

namespace {

/// How hard and how high he shoots.
struct Strike {
    float yaw = 90;  ///< of the arrow, while nobody has turned it
    float elevation = 5, hold = 0.4f;
    float swipe = 0.3f, length = 1;  ///< seconds; of the way to the mark
};

/// One shot after the other, as soon as he may.
class PileBot : public LevelBot {
public:
    Routine Play(const LevelView& level) override {
        constexpr float kSettling = 0.5f;
        while (true) {
            co_await Until([&] { return level.host->canShoot && !level.Ball().IsMoving(); });
            co_await Seconds(kSettling);
            const Vec3 mark = FindMark(level);
            Routine kick = Kick(level, mark);
            co_await std::move(kick);
            co_await Until([&] { return !level.host->canShoot; });
        }
    }

protected:
    PileBot(std::string_view name, const Strike& strike) : strike(strike) { script = name; }
    virtual Vec3 FindMark(const LevelView& level) const = 0;

    /// The nearest one that stands.
    static Vec3 First(const LevelView& level) {
        const Vec3 ball = level.Ball().Position();
        Vec3 first = ball + kRight * 1000.0f;
        level.Script().GetObject().ForEach<Target>([&](const Target& target) {
            const Vec3 at = target.GetObject().Position();
            if (target.IsActive() && glm::distance(at, ball) < glm::distance(first, ball)) first = at;
        });
        return first;
    }

private:
    Routine Kick(const LevelView& level, Vec3 mark) const {
        const Vec3 from = level.Ball().Position(), way = mark - from;
        if (level.Swipes()) {
            co_await level.thumbs.Swipe(from, from + way * strike.length, strike.swipe, 1);
        } else {
            co_await TurnArrow(level.thumbs, {DeltaAngle(strike.yaw, Yaw(way)), strike.elevation});
            co_await level.thumbs.Hold("Controls/Shoot", strike.hold, 1);
        }
    }

    const Strike strike;
};

/// Half a unit beside the first one, so that the ball goes through the middle of the pile.
class BowlingBot : public PileBot {
protected:
    using PileBot::PileBot;
    Vec3 FindMark(const LevelView& level) const override {
        constexpr float kBeside = 0.5f;
        return Flat(First(level)) + kForward * kBeside;
    }
};

struct BowlingCareerBot final : BowlingBot {
    BowlingCareerBot() : BowlingBot("BowlingCareer", {.yaw = -90, .elevation = 2}) {}
};
struct TargetShootCareer3Bot final : BowlingBot {
    TargetShootCareer3Bot() : BowlingBot("TargetShootCareer3", {.elevation = 2}) {}
};

/// The box that glows.
struct BoxShootCareerBot final : PileBot {
    BoxShootCareerBot() : PileBot("BoxShootCareer", {.elevation = 5}) {}
    Vec3 FindMark(const LevelView& level) const override {
        constexpr Color kGreen{0, 1, 0};
        Vec3 mark = First(level);
        level.Script().GetObject().ForEach<Model>([&](const Model& part) {
            if (part.tint == kGreen) mark = part.GetObject().Position();
        });
        return mark;
    }
};

const Joins<LevelBot, BowlingCareerBot> kBowling;
const Joins<LevelBot, TargetShootCareer3Bot> kPins;
const Joins<LevelBot, BoxShootCareerBot> kBoxes;

}  // namespace

}  // namespace Corvane::KeldarFootball
