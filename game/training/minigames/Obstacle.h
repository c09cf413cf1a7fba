#pragma once

#include "game/training/host/PratciseCheckpoint.h"
#include "game/training/minigames/RaceGate.h"

namespace Corvane::KeldarFootball {

class Target;

/// A piece of a race's course, for one runner. All zones below it are its own: some are worth having, with the number
/// 1, some must be left alone, with -1, and 0 is one that is used up. A piece with a gate keeps its runner there until
/// he has done something. The race says what a zone comes to; the piece, what it looks like then, and what follows.
class Obstacle : public Component {
public:
    static void Describe(Type<Obstacle>& type);

    static constexpr int kGood = 1, kUsed = 0, kBad = -1;

    /// Once, before the first try. Zones without a number are none of its business.
    void Setup(const Object& runnerToServe);
    /// As before a try.
    virtual void ResetAll();
    /// Every frame of a try.
    virtual void UpdateAll() {}
    /// He ran into one of its dummies.
    virtual void PanakHit(const PratciseCheckpoint& zone);
    /// He took a coin.
    virtual void UpdateObstacle() {}
    /// Lets him pass, also when he has failed.
    virtual void ObstacleState(bool failed);
    /// The most points that it can give.
    virtual int MaxScore() const { return kPoints * int(goodCheckpoints.size()); }

    /// How a computer's runner gets through.
    const std::vector<Ref<Object>>& Waypoints() const { return waypoints; }
    /// Of a ball that he needs here.
    const Object* BallPosition() const { return ballPosition; }
    Vec3 GatePosition() const { return (gate ? gate->GetObject() : GetObject()).Position(); }

protected:
    static constexpr int kPoints = 100;

    struct Dummy {
        Ref<Target> figure;
        Ref<PratciseCheckpoint> zone;
        Vec3 at{0};  // within its zone
        Quat turn{1, 0, 0, 0};
    };

    Ref<RaceGate> gate;
    Ref<Object> ballPosition;
    std::vector<Ref<PratciseCheckpoint>> goodCheckpoints, badCheckpoints;
    std::vector<Dummy> dummies;
    Ref<const Object> runner;

private:
    std::vector<Ref<Object>> waypoints;
};

}  // namespace Corvane::KeldarFootball
