#pragma once

#include "engine/physics/Physics.h"
#include "game/pitch/BallMovement.h"

namespace Corvane::KeldarFootball::Ball::v2 {

/// The flight of the ball, one fixed step after the other: air, bounces, rolling, keepers, dummies and the net. Its
/// object has a kinematic Body that goes where this says.
class PhysicsBallMovement : public BallMovement {
public:
    static void Describe(Type<PhysicsBallMovement>& type);

    bool CanBeFocused() const override { return BallMovement::CanBeFocused() && !isBouncing; }
    void Stop() override;
    void SetPosition(Vec3 position, bool useDefaultY) override;
    void ChangeParent(Object* parent) override;
    void ResetNetSpring();

    void OnCreate() override;
    void FixedStep() override;

protected:
    void DoShot(Vec3 launch, bool shot) override;

private:
    /// The net gives way and throws the ball back.
    struct NetSpring {
        enum class Phase { None, Forward, Backward };
        Phase phase = Phase::None;
        float timer = 0, forwardSpeed = 10, backwardSpeed = 4;
        Vec3 startVelocity{0}, endVelocity{0};
        Vec3 contact{0}, deepest{0};
    };
    /// The last few places, oldest first, for a ball that finds itself inside a keeper.
    struct RecentWay {
        std::array<Vec3, 5> points;
        int count = 0;
        void Add(Vec3 point, float minDistance);
    };

    void Integrate(float seconds);
    void MeetGround();
    void CheckBouncing(bool hasCollision, bool first);
    void UpdateInAir();
    std::optional<Hit> CheckCollisions(Vec3 from, Vec3 to) const;
    std::optional<Hit> Sweep(Vec3 from, Vec3 to, bool& startsInsideKeeper) const;
    /// False when the ball was taken or stopped by it.
    bool ApplyCollision(const Hit& hit);
    bool ApplyKeeper(const Hit& hit, float share);
    void Bounce(const Hit& hit, float share);
    void Deflect(const Hit& hit);
    void StartNetSpring(const Hit& hit);
    void StepNetSpring(float seconds);
    void MoveBody();

    std::vector<std::string> collisionLayers;  // names of what the ball bounces off; never the pitch
    uint32_t collisionMask = 0;

    Vec3 lastPosition{0}, newPosition{0};
    float gravity = 0;
    bool isBouncing = false;  // in flight
    bool isSlipping = false;  // on the ground, too fast to roll
    bool inAir = false;       // nothing right below it
    NetSpring net;
    RecentWay way;
};

}  // namespace Corvane::KeldarFootball::Ball::v2
