// A level with shots from a fixed spot, once from the middle and once from each side.

#include "game/pitch/ball/BallController.h"
#include "game/training/host/PratciseGame.h"
#include "game/training/levels/shots/ShootingLevel.h"

namespace Corvane::KeldarFootball {

namespace {

class ShootingCareer1 final : public ShootingLevel {
public:
    static void Describe(Type<ShootingCareer1>& type) { type.Base<ShootingLevel>(); }

    void Update() override {
        if (!blockAll && !Ball().HasOwner()) failTimer -= DeltaTime();
        if (failTimer <= 0) Fail();
        ShootingLevel::Update();
    }

private:
    static constexpr float kMaxFlightTime = 3;

    /// Prepares the shot, and returns the shooter's area, which moves further from the goal after each success.
    ShooterArea PrepareAttempt() override {
        static constexpr ShooterArea kSpots[] = {{70, -5, 5}, {67.5f, -10, -5}, {65, 5, 10}};
        failTimer = kMaxFlightTime;
        if (!Controls().IsSwipe()) {
            Ball().Movement()->SetMinShotAngles(5, 6);
            Shooter().SetShotPowerLerp(0.5f, 1);
        }
        return kSpots[std::min(Host().ActualObjectives(), 2)];
    }
    void ShowInstructions() override {
        Controls().IsSwipe() ? ShootingLevel::ShowInstructions() : ShowBubble(Instructions(), FindControl("Shoot"));
    }

    float failTimer = 0;
};

const ComponentRegistration<ShootingCareer1> kShootingCareer1;

}  // namespace

}  // namespace Corvane::KeldarFootball
