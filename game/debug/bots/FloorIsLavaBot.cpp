// Goes from tile to tile.

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

namespace {

class FloorIsLavaBot final : public LevelBot {
public:
    FloorIsLavaBot() { script = "FloorIsLava"; }

    Routine Play(const LevelView& level) override {
        constexpr float kNear = 3;
        for (int next = 1;; ++next) {
            const PratciseCheckpoint* tile = Find(level, next);
            while (tile && glm::distance(Flat(tile->GetObject().Position()), Flat(level.Man().Position())) > kNear) {
                level.RunTo(tile->GetObject().Position());
                co_await NextFrame();
            }
            if (!tile) co_await NextFrame();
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

const Joins<LevelBot, FloorIsLavaBot> kBot;

}  // namespace

}  // namespace Corvane::KeldarFootball
