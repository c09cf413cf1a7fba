#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Predicts the position of an object that slides across the pitch, once it has been seen turning back on both sides.
class SlidePredictor {
public:
    explicit SlidePredictor(const Object& object) : thing(&object) {}
    /// Call every frame.
    void Update();
    bool CanPredict() const { return turnCount >= 2; }
    /// The object's x, which never changes, and its predicted z after `seconds`.
    float X() const { return thing->Position().x; }
    float PredictZ(float seconds) const;

private:
    Ref<const Object> thing;
    float lastZ = 0, speed = 0;
    float lowestZ = 0, highestZ = 0;
    int turnCount = 0;
    bool hasLastZ = false;
};

/// Waits until a ball can get from one point to another, past all objects that slide in between.
class GapPredictor {
public:
    GapPredictor(const LevelView& level, Vec3 from, Vec3 to);
    void AddObstacle(const Object& object, float halfWidth) {
        obstacles.push_back({SlidePredictor(object), halfWidth});
    }
    /// Call every frame. True if the ball should be kicked now, or the wait has become too long.
    bool ShouldKick();

private:
    struct Obstacle {
        SlidePredictor predictor;
        float halfWidth;
    };
    std::vector<Obstacle> obstacles;
    Vec3 from, to;
    float kickDelay;  // seconds from the touch until the ball leaves
    float waitTime = 0, longestWait = 0;
};

}  // namespace Corvane::KeldarFootball
