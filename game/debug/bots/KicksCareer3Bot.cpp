// A bot for the level KicksCareer3. It takes goal kicks so that the ball stops in the target zone.

#include "game/debug/bots/LevelBot.h"
#include "game/debug/bots/TurnArrow.h"

namespace Corvane::KeldarFootball {

namespace {

class KicksCareer3Bot final : public LevelBot {
public:
    KicksCareer3Bot() { scriptName = "KicksCareer3"; }

    Routine Play(const LevelContext& level) override {
        constexpr float kSettlingTime = 0.5f, kElevation = 25;
        constexpr float kRollDistance = 1.5f;  // how far the ball rolls on after it lands at the tapped point, in units
        // The length of a kick in units: the minimum, and how much is added for each second that the button is held.
        constexpr float kShortestKick = 73, kLengthPerSecond = 65.5f;
        co_await Seconds(kSettlingTime);
        const Vec3 from = Flat(level.Ball().Position()),
                   offset = Flat(level.NextCheckpoint()->GetObject().Position()) - from;
        if (level.UsesSwipes()) {
            co_await level.touches.Tap(from + offset - Normalized(offset) * kRollDistance, 1);
        } else {
            co_await TurnArrow(level.touches, {FootballMath::SignedAngle(-kRight, offset), kElevation});
            co_await level.touches.Hold("Controls/Shoot", (glm::length(offset) - kShortestKick) / kLengthPerSecond, 1);
        }
    }
};

const Registration<LevelBot, KicksCareer3Bot> kKicksCareer3Bot;

}  // namespace

}  // namespace Corvane::KeldarFootball
