#pragma once

#include "game/training/host/PratciseCheckpoint.h"
#include "game/training/minigames/RaceGate.h"

namespace Corvane::KeldarFootball {

class Target;

/// An obstacle on a race course, for one runner. It owns all zones below its object.
///
/// The number of a zone (`intData`) is 1 if the runner should touch the zone, -1 if he should avoid it, and 0 once it
/// is used up. The course awards or deducts points and time for a touched zone, while the obstacle shows the effect. An
/// obstacle with a gate stops its runner until he has completed a task.
class Obstacle : public Component {
public:
    static void Describe(Type<Obstacle>& type);

    static constexpr int kGood = 1, kUsed = 0, kBad = -1;

    /// Collects the obstacle's zones and prepares them for this runner. Call this once, before the first attempt. Zones
    /// with the number 0 are ignored.
    void Setup(const Object& courseRunner);
    /// Resets everything before an attempt.
    virtual void ResetAll();
    /// Called every frame of an attempt.
    virtual void UpdateAll();
    /// Called when the runner has run into the dummy of this zone.
    virtual void PanakHit(const PratciseCheckpoint& zone);
    /// Called when the runner has taken a coin.
    virtual void UpdateObstacle() {}
    /// Opens the gate. `failed` is true if the runner didn't complete the task.
    virtual void ObstacleState(bool failed);
    /// The maximum number of points for this obstacle.
    virtual int MaxScore() const { return kPoints * int(goodCheckpoints.size()); }

    /// The path of an AI runner through this obstacle.
    const std::vector<Ref<Object>>& Waypoints() const { return waypoints; }
    /// The position of the ball that the runner needs here, or nullptr if he doesn't need one.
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
