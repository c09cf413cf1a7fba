// A bot for the level FloorIsLava, which runs from tile to tile.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class FloorIsLavaBot final : public LevelBot {
public:
    FloorIsLavaBot() { scriptName = "FloorIsLava"; }

    /// Runs in straight lines from tile to tile. The bot turns shortly before the middle of each tile, to compensate
    /// for the delay of its touches.
    Routine Play(const LevelContext& level) override {
        constexpr float kTurnDistance = 3, kLookahead = 5, kFrameRate = 60;
        Vec3 previousPosition = Flat(level.ControlledFootballer().Position());
        int next = 1;
        Vec3 from = previousPosition;
        while (const PratciseCheckpoint* tile = Find(level, next)) {
            const Vec3 ownPosition = Flat(level.ControlledFootballer().Position()),
                       to = Flat(tile->GetObject().Position());
            const Vec3 expectedPosition =
                ownPosition + (ownPosition - previousPosition) * (kFrameRate * level.TouchReactionDelay());
            const Vec3 line = Normalized(to - from);
            const float distanceLeft = glm::dot(to - expectedPosition, line);
            const Vec3 direction = Normalized(to - line * std::max(distanceLeft - kLookahead, 0.0f) - expectedPosition);
            level.touches.PushStick({direction.x, direction.z});
            if (distanceLeft < kTurnDistance) from = to, ++next;
            previousPosition = ownPosition;
            co_await NextFrame();
        }
    }

private:
    static const PratciseCheckpoint* Find(const LevelContext& level, int number) {
        const PratciseCheckpoint* found = nullptr;
        level.LevelData().GetObject().ForEach<PratciseCheckpoint>([&](const PratciseCheckpoint& tile) {
            if (tile.intData == number) found = &tile;
        });
        return found;
    }
};

const Registration<LevelBot, FloorIsLavaBot> kFloorIsLavaBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
