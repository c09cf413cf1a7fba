#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Tracks the training dummies of a level, and predicts their positions by assuming constant velocity.
class DummyTracker {
public:
    /// Call every frame.
    void Update(const LevelContext& level);
    /// True if a pass kicked `seconds` from now would get past all dummies.
    bool IsPassClear(Vec3 from, Vec3 to, float seconds) const;

private:
    struct Dummy {
        Ref<const Object> object;
        Vec3 position{0}, velocity{0};
        bool isVisible = false;
    };
    std::vector<Dummy> dummies;
    float clearance = 0;  // minimum distance between ball and dummy, in units; smaller for clumsy bots
};

}  // namespace Corvane::KeldarFootball
