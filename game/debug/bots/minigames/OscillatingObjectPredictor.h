#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Predicts the position of an object that slides back and forth across the pitch. CanPredict returns true once the
/// object has been seen reversing direction at both ends.
class OscillatingObjectPredictor {
public:
    explicit OscillatingObjectPredictor(const Object& object) : trackedObject(&object) {}
    /// Call every frame.
    void Update();
    bool CanPredict() const { return reversalCount >= 2; }
    /// The object's x coordinate, which is constant because the object only moves along z.
    float ObjectX() const { return trackedObject->Position().x; }
    float PredictZ(float seconds) const;

private:
    Ref<const Object> trackedObject;
    float lastZ = 0, velocityZ = 0;
    float lowestZ = 0, highestZ = 0;
    int reversalCount = 0;
    bool hasLastZ = false;
};

/// Predicts when a ball can be kicked from one point to another without hitting the objects that slide across its path.
class KickScheduler {
public:
    KickScheduler(const LevelContext& level, Vec3 from, Vec3 to);
    void AddObstacle(const Object& object, float halfWidth) {
        obstacles.push_back({OscillatingObjectPredictor(object), halfWidth});
    }
    /// Call every frame. Returns true if the ball should be kicked now, or if the bot has waited too long for a gap.
    bool ShouldKick();

private:
    struct Obstacle {
        OscillatingObjectPredictor predictor;
        float halfWidth;
    };
    std::vector<Obstacle> obstacles;
    Vec3 kickOrigin, kickTarget;
    float kickDelay;  // time from the touch until the ball is kicked, in seconds
    float waitTime = 0, maxWaitTime = 0;
};

}  // namespace Corvane::KeldarFootball
