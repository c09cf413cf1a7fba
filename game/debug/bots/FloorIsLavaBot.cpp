// Bot that runs from tile to tile.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class FloorIsLavaBot final : public LevelBot {
public:
    FloorIsLavaBot() { scriptName = "FloorIsLava"; }

    /// Follows the line from tile to tile. Turns before the middle of a tile, because touches are delayed and the ball
    /// is ahead of the footballer.
    Routine Play(const LevelView& level) override {
        constexpr float kTurn = 3, kAhead = 5, kFrames = 60;
        Vec3 last = Flat(level.ControlledFootballer().Position());
        int next = 1;
        Vec3 from = last;
        while (const PratciseCheckpoint* tile = Find(level, next)) {
            const Vec3 ownPosition = Flat(level.ControlledFootballer().Position()),
                       to = Flat(tile->GetObject().Position());
            const Vec3 soon = ownPosition + (ownPosition - last) * (kFrames * level.TouchDelay());
            const Vec3 line = Normalized(to - from);
            const float left = glm::dot(to - soon, line);
            const Vec3 direction = Normalized(to - line * std::max(left - kAhead, 0.0f) - soon);
            level.touches.PushStick({direction.x, direction.z});
            if (left < kTurn) from = to, ++next;
            last = ownPosition;
            co_await NextFrame();
        }
    }

private:
    static const PratciseCheckpoint* Find(const LevelView& level, int number) {
        const PratciseCheckpoint* found = nullptr;
        level.Script().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& tile) {
            if (tile.intData == number) found = &tile;
        });
        return found;
    }
};

const Registration<LevelBot, FloorIsLavaBot> kFloorIsLavaBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
