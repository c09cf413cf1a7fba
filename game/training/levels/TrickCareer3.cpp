// A level in which the footballer has to sprint in the first zone, then shoot from the second.

#include "game/pitch/ball/BallController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/TrickLevel.h"

namespace Corvane::KeldarFootball {

namespace {

class TrickCareer3 final : public TrickLevel {
public:
    static void Describe(Type<TrickCareer3>& type) { type.Base<TrickLevel>(); }
    TrickCareer3()
        : TrickLevel({.requiresSprint = true,
                      .requiresFinalShot = true,
                      .isGuidedWithButtons = false,
                      .cameraMode = Core::CameraModeDefault}) {}

    void Init(const PratciseDefinition& level) override {
        TrickLevel::Init(level);
        if (Controls().IsSwipe()) Controls().SetShootMaxPower(0.8f);
    }

    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override {
        TrickLevel::UpdateProgress(zone, other);
        if (!blockAll && IsCarrierInLastZone(zone, other)) SetReady(zone, true);
    }
    void UpdateProgressExit(PratciseCheckpoint& zone, Object& other) override {
        TrickLevel::UpdateProgressExit(zone, other);
        if (!blockAll && IsCarrierInLastZone(zone, other)) SetReady(zone, false);
    }

private:
    bool IsCarrierInLastZone(const PratciseCheckpoint& zone, const Object& other) const {
        return zone.intData == actionZones.LastZoneNumber() && IsRunner(other) && Runner().HasBall();
    }
    void SetReady(PratciseCheckpoint& zone, bool ready) {
        isReady = ready;
        ready ? zone.GreenColors() : zone.WhiteColors();
    }
    bool WouldGoalCount() const override { return isReady; }

    void ResetAttempt(bool) override {
        isReady = false;
        goalZone->GreenColors();
        if (Host().CareerDef()->isAdvanced) MoveFirstZone();
    }

    /// Places the first zone: in the middle until the first success, then alternately on either side.
    void MoveFirstZone() {
        Object& zone = actionZones.zones[0]->GetObject();
        const float side = Host().ActualObjectives() > 0 ? std::exchange(nextSide, -nextSide) : 0;
        zone.SetLocalPosition({zone.Position().x, 0, side});
    }

    bool isReady = false;  // the footballer has carried the ball into the second zone and hasn't carried it out again
    float nextSide = 15;
};

const ComponentRegistration<TrickCareer3> kTrickCareer3;

}  // namespace

}  // namespace Corvane::KeldarFootball
