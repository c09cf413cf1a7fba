// A level with passes through a gate on the halfway line. The gate moves after the first success, and faster after the
// second.

#include "game/training/host/PratciseGame.h"
#include "game/training/levels/PassingLevel.h"
#include "game/training/levels/ZoneExitTimer.h"

namespace Corvane::KeldarFootball {

namespace {

class PassCareer1 final : public PassingLevel {
public:
    static void Describe(Type<PassCareer1>& type) {
        type.Base<PassingLevel>();
        type.Fields<&PassCareer1::gateCp, &PassCareer1::gateSize, &PassCareer1::middleLineTop,
                    &PassCareer1::middleLineBottom>();
    }

    void Init(const PratciseDefinition& level) override {
        layout.move = true;
        PassingLevel::Init(level);
    }

    void Restart(bool isFirstAttempt) override {
        PassingLevel::Restart(isFirstAttempt);
        ballInside = true;
        exitTimer = {};
        for (const SoccerPlayer* footballer : players) ZoneOf(*footballer).GreenColors();
        SetGateDefault();
        SetMiddle();
    }

    void Update() override {
        if (blockAll) return;
        switch (passTracker.Update(Ball(), &Passer())) {
            case PassTracker::Result::None:
                if (IsPassMissed()) return Fail();
                break;
            case PassTracker::Result::Received:
                return Success();
            case PassTracker::Result::Returned:
                return Fail();
            case PassTracker::Result::Stopped:
                if (!ballInside) return Fail();  // the receiver may still fetch it inside his zone
        }
        if (exitTimer.UpdateAndCheckExpired(passTracker.IsBallFree(), DeltaTime())) return Fail();
        if (!gateMoving) return;
        MoveGate();
        SetMiddle();
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll) return;
        if (zone.intData == kGate) {
            zone.GreenColors();
            gateMoving = false;
        } else if (zone.intData == kLine) {
            Fail();
            gateCp->RedColors();
        } else if (IsBall(other)) {
            ballInside = true;
        } else if (IsInOwnZone(zone, other)) {
            exitTimer.OnZoneEntered(zone);
        }
    }

    void UpdateProgressExit(PratciseCheckpoint& zone, Object& other) override {
        if (blockAll || zone.intData == kGate || zone.intData == kLine) return;
        if (IsBall(other)) ballInside = false;
        if (IsInOwnZone(zone, other) && !passTracker.IsBallFree()) exitTimer.Start(zone);
    }

private:
    // Values of `intData` for the gate and the halfway line. In all other zones, `intData` is the index of the zone's
    // footballer.
    static constexpr int kGate = -2, kLine = -1;

    bool IsInOwnZone(const PratciseCheckpoint& zone, const Object& footballer) const {
        return &footballer == &players[size_t(zone.intData)]->GetObject();
    }
    /// Whether the pass will reach neither the receiver nor his zone.
    bool IsPassMissed() const {
        const bool isOutside = passTracker.IsBallFree() && !ballInside;
        return isOutside && !WillEnterReceiverZone() && !CanBallReach(Receiver().Position());
    }
    /// Whether the rolling ball will enter the receiver's zone.
    bool WillEnterReceiverZone() const {
        const Vec3 size = ZoneOf(Receiver()).Size(), offset = StartPointOf(Receiver()).Position() - Ball().Position();
        const Vec3 forward = Ball().Movement()->Forward();
        const float distanceToZone = std::abs(offset.x) - size.z / 2;
        if (distanceToZone < 0 || forward.x * offset.x <= 0) return false;
        return std::abs(offset.z - distanceToZone * forward.z / std::abs(forward.x)) < size.x / 2;
    }

    /// Resets the gate for an attempt. The gate moves faster after each success.
    void SetGateDefault() {
        static constexpr float kSpeeds[] = {0, 5, 10};
        gateSpeed = kSpeeds[std::min(Host().ActualObjectives(), 2)];
        gateMoving = gateSpeed > 0;
        if (!gateMoving) {
            gateCp->GetObject().SetLocalPosition(kZero);
            gateDirUp = false;
        }
        gateCp->WhiteColors();
        middleLineTop->RedColors();
        middleLineBottom->RedColors();
    }

    void MoveGate() {
        constexpr float kMaxOffset = 7.5f;
        Vec3 position = gateCp->GetObject().LocalPosition();
        position.z += (gateDirUp ? gateSpeed : -gateSpeed) * DeltaTime();
        if (std::abs(position.z) > kMaxOffset) gateDirUp = position.z < 0;
        gateCp->GetObject().SetLocalPosition(position);
    }

    /// Resizes the zones that cover the halfway line on both sides of the gate.
    void SetMiddle() {
        constexpr float kHalfLength = 40;
        const float gate = gateCp->GetObject().Position().z;
        const auto stretch = [](PratciseCheckpoint& line, float from, float to) {
            line.GetObject().SetPosition({0, 0, (from + to) / 2});
            line.SetSize({to - from, 10, 0.5f});
        };
        stretch(*middleLineTop, gate + gateSize, kHalfLength);
        stretch(*middleLineBottom, -kHalfLength, gate - gateSize);
    }

    Ref<PratciseCheckpoint> gateCp, middleLineTop, middleLineBottom;
    float gateSize = 7;  // half its width
    float gateSpeed = 0;
    bool gateMoving = false, gateDirUp = false;
    bool ballInside = true;  // the ball is in the zone of a footballer
    ZoneExitTimer exitTimer;
};

const ComponentRegistration<PassCareer1> kPassCareer1;

}  // namespace

}  // namespace Corvane::KeldarFootball
