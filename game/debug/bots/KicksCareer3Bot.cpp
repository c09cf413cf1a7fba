// Bot that takes goal kicks so that the ball stops in the target zone.

#include "game/debug/bots/LevelBot.h"
#include "game/debug/bots/TurnArrow.h"

namespace Corvane::KeldarFootball {

namespace {

class KicksCareer3Bot final : public LevelBot {
public:
    KicksCareer3Bot() { scriptName = "KicksCareer3"; }

    Routine Play(const LevelView& level) override {
        constexpr float kSettling = 0.5f, kElevation = 25;
        constexpr float kRollDistance = 1.5f;  // how far the ball rolls past the tapped point, in units
        // In units: the length of the shortest kick, and the length that each second of holding the button adds.
        constexpr float kShortestKick = 73, kPerSecond = 65.5f;
        co_await Seconds(kSettling);
        const Vec3 from = Flat(level.Ball().Position()), offset = Flat(level.NextZone()->GetObject().Position()) - from;
        if (level.UsesSwipes()) {
            co_await level.touches.Tap(from + offset - Normalized(offset) * kRollDistance, 1);
        } else {
            co_await TurnArrow(level.touches, {FootballMath::SignedAngle(-kRight, offset), kElevation});
            co_await level.touches.Hold("Controls/Shoot", (glm::length(offset) - kShortestKick) / kPerSecond, 1);
        }
    }
};

const Registration<LevelBot, KicksCareer3Bot> kKicksCareer3Bot;

}  // namespace

}  // namespace Corvane::KeldarFootball
