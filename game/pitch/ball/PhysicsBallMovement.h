#pragma once

#include "engine/physics/Physics.h"
#include "game/pitch/ball/BallMovement.h"

namespace Corvane::KeldarFootball {
class BallOwner;
}

namespace Corvane::KeldarFootball::Ball::v2 {

/// The flight of the ball, one fixed step after the other: air, bounces, rolling, keepers, dummies and the net. Its
/// object has a kinematic Body that goes where this says.
class PhysicsBallMovement : public BallMovement {
public:
    static void Describe(Type<PhysicsBallMovement>& type);

    bool CanBeFocused() const override { return BallMovement::CanBeFocused() && !isBouncing; }
    Vec3 DrawnPosition() const override;
    void Stop() override;
    void PutAt(Vec3 position) override;
    void ChangeParent(Object* parent) override;

    void OnCreate() override;
    void FixedStep() override;

protected:
    void DoShot() override;

private:
    /// The net gives way, then throws the ball back to where it met it.
    struct NetSpring {
        enum class Phase { None, Forward, Backward };
        Phase phase = Phase::None;
        float timer = 0;
        float forwardSpeed = 0, backwardSpeed = 0;  // the inverse of how long each phase takes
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
    void CheckBouncing(bool isFirst);
    bool HasNothingBelow() const;
    std::optional<Hit> CheckCollisions() const;
    std::optional<Hit> Sweep(Vec3 from, bool& startsInsideKeeper) const;
    bool IsThere(const Hit& hit) const;
    /// False when the ball flies on as if nothing were there.
    bool ApplyCollision(const Hit& hit);
    bool MeetPlayer(const Hit& hit, BallOwner& player);
    bool ComeOff(const Hit& hit, BallOwner& player);
    bool ApplyKeeper(const Hit& hit, float share);
    bool Bounce(const Hit& hit, float share);
    bool SlidesAlong(const Hit& hit);
    void GoBackTo(const Hit& hit);
    void MeetNet(const Hit& hit);
    void StartNetSpring(const Hit& hit);
    void StepNetSpring(float seconds);
    void MoveBody();

    Vec3 lastPosition{0}, newPosition{0};  // before and after this step
    float gravity = 0;
    bool isBouncing = false;  // in flight
    bool isSlipping = false;  // on the ground, too fast to roll
    bool inAir = false;       // nothing right below it
    NetSpring net;
    RecentWay way;
};

}  // namespace Corvane::KeldarFootball::Ball::v2
