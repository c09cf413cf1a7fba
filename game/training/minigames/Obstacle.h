#pragma once

#include "game/training/host/PratciseCheckpoint.h"
#include "game/training/minigames/RaceGate.h"

namespace Corvane::KeldarFootball {

class Target;

/// An obstacle of a race course, for one runner. It owns all zones below its object. The runner should touch zones with
/// the number 1 and avoid zones with -1. Zones with 0 are used up. An obstacle with a gate stops its runner until he
/// has completed a task. The course decides what a touched zone gives or costs, the obstacle how it reacts.
class Obstacle : public Component {
public:
    static void Describe(Type<Obstacle>& type);

    static constexpr int kGood = 1, kUsed = 0, kBad = -1;

    /// Call this once, before the first attempt. Ignores zones with the number 0.
    void Setup(const Object& courseRunner);
    /// Resets everything before an attempt.
    virtual void ResetAll();
    /// Called every frame of an attempt.
    virtual void UpdateAll();
    /// Called when the runner has run into the dummy of this zone.
    virtual void PanakHit(const PratciseCheckpoint& zone);
    /// Called when the runner has taken a coin.
    virtual void UpdateObstacle() {}
    /// Opens the gate, even if the runner has failed.
    virtual void ObstacleState(bool failed);
    /// The maximum number of points for this obstacle.
    virtual int MaxScore() const { return kPoints * int(goodCheckpoints.size()); }

    /// The path of an AI runner through this obstacle.
    const std::vector<Ref<Object>>& Waypoints() const { return waypoints; }
    /// Where to place the ball that the runner needs here, or nullptr if he needs none.
    const Object* BallPosition() const { return ballPosition; }
    Vec3 GatePosition() const { return (gate ? gate->GetObject() : GetObject()).Position(); }

protected:
    static constexpr int kPoints = 100;

    struct Dummy {
        Ref<Target> target;
        Ref<PratciseCheckpoint> zone;
        Vec3 position{0};  // relative to the zone
        Quat rotation{1, 0, 0, 0};
    };

    Ref<RaceGate> gate;
    Ref<Object> ballPosition;
    std::vector<Ref<PratciseCheckpoint>> goodCheckpoints, badCheckpoints;
    std::vector<Dummy> dummies;
    Ref<const Object> runner;

private:
    std::vector<Ref<Object>> waypoints;
    Ref<Object> goal;  // blocks the runner's way until the gate opens; may be nullptr
};

}  // namespace Corvane::KeldarFootball
