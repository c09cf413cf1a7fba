// Free kicks past what slides: he aims, waits for the gap, and shoots.

#include "game/debug/bots/TurnArrow.h"
#include "game/debug/bots/minigames/SlideSight.h"

namespace Corvane::KeldarFootball {

namespace {

class GapBot : public LevelBot {
public:
    explicit GapBot(std::string_view name) { script = name; }

    Routine Play(const LevelView& level) override {
        constexpr float kElevation = 14, kHold = 0.4f, kSwipe = 0.3f, kPatience = 12;
        const Object& root = level.Script().GetObject();
        std::vector<Slider> sliders;
        for (const auto& [name, half] : {std::pair("Wall", 2.6f), std::pair("Keeper", 1.5f)}) {
            if (const Object* thing = root.FindDeep(name)) sliders.push_back({SlideSight(*thing), thing, half});
        }
        const Vec3 from = level.Ball().Position(), mark = ChooseCorner(from, root);
        if (!level.Swipes()) co_await TurnArrow(level.thumbs, {Yaw(mark - from) - 90, kElevation});
        const Clock& clock = World::Get().clock;
        const double begin = clock.Time();
        const float untilKick = kRunUp + (level.Swipes() ? kSwipe : kHold) + level.Lead();
        do {
            for (Slider& each : sliders) each.sight.Look();
            co_await NextFrame();
        } while (clock.Time() - begin < kPatience && !IsFree(sliders, from, mark, untilKick));
        if (level.Swipes()) {
            co_await level.thumbs.Swipe(from, mark + kUp * kOverTheBar, kSwipe, 1);
        } else {
            co_await level.thumbs.Hold("Controls/Shoot", kHold, 1);
        }
    }

private:
    static constexpr float kRunUp = 1.2f, kBallSpeed = 35;
    static constexpr float kOverTheBar = 14;  // a swipe that ends there comes down in the goal

    struct Slider {
        SlideSight sight;
        Ref<const Object> thing;
        float half;  // of its width
    };

    static Vec3 ChooseCorner(Vec3 from, const Object&) {
        constexpr Vec3 kCorner{100, 0, 6};
        return kCorner * Vec3(1, 1, from.z > 0 ? -1 : 1);
    }

    static bool IsFree(const std::vector<Slider>& sliders, Vec3 from, Vec3 mark, float untilKick) {
        constexpr float kRoom = 1;  // for the ball, and some more
        return std::ranges::all_of(sliders, [&](const Slider& each) {
            const float x = each.thing->Position().x, share = (x - from.x) / (mark.x - from.x);
            const float there = each.sight.At(untilKick + (x - from.x) / kBallSpeed);
            return each.sight.IsSure() && std::abs(Lerp(from.z, mark.z, share) - there) > each.half + kRoom;
        });
    }
};

struct FreeKickMovingGKBot final : GapBot {
    FreeKickMovingGKBot() : GapBot("FreeKickMovingGK") {}
};
struct FreeKickRealGKBot final : GapBot {
    FreeKickRealGKBot() : GapBot("FreeKickRealGK") {}
};

const Joins<LevelBot, FreeKickMovingGKBot> kDummy;
const Joins<LevelBot, FreeKickRealGKBot> kKeeper;

}  // namespace

}  // namespace Corvane::KeldarFootball
