#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Predicts the position of an object that slides across the pitch, once it has been seen turning back on both sides.
class SlidePredictor {
public:
    explicit SlidePredictor(const Object& thing) : thing(&thing) {}
    /// Call every frame.
    void Look();
    bool IsSure() const { return turns >= 2; }
    /// The object's x, which never changes, and its predicted z after `seconds`.
    float X() const { return thing->Position().x; }
    float At(float seconds) const;

private:
    Ref<const Object> thing;
    float last = 0, speed = 0;
    float low = 0, high = 0;
    int turns = 0;
    bool hasSeen = false;
};

/// Waits until a ball can get from one point to another, past all objects that slide in between.
class GapPredictor {
public:
    GapPredictor(const LevelView& level, Vec3 from, Vec3 to);
    void Add(const Object& object, float halfWidth) { things.push_back({SlidePredictor(object), halfWidth}); }
    /// Call every frame. True if the ball should be kicked now, or the wait has become too long.
    bool IsFree();

private:
    struct Thing {
        SlidePredictor sight;
        float half;
    };
    std::vector<Thing> things;
    Vec3 from, to;
    float untilKick;  // seconds from the touch until the ball leaves
    float waited = 0, patience = 0;
};

}  // namespace Corvane::KeldarFootball
