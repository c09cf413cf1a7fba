#pragma once

#include "game/training/host/PratciseData.h"
#include "game/training/levels/shots/ShotAim.h"

namespace Corvane::KeldarFootball {

/// Base class of levels with one shot per attempt from a fixed spot. The shooter can turn but not run.
class ShootingLevel : public PratciseWithEmotions {
public:
    static void Describe(Type<ShootingLevel>& type);

    void Init(const PratciseDefinition& level) override;
    void Restart(bool isFirstAttempt) override;
    void Play() override;
    void Next() override;
    void CheckFlags(bool isGoal, bool /*isBehindGoal*/, bool /*isOut*/) override { EndAttempt(isGoal); }
    void Update() override;

protected:
    static constexpr Vec3 kGoalPosition{100, 0, 0};
    /// The area in which the shooter is placed: a fixed x and a random z between `minZ` and `maxZ`.
    struct ShooterArea {
        float x, minZ, maxZ;
    };
    SoccerPlayer& Shooter() const { return *players[0]; }

    // ---- Differences between levels ----

    /// Prepares the pitch for an attempt, and returns the area for the shooter.
    virtual ShooterArea PrepareAttempt() = 0;
    /// The point that the shooter faces at the start of an attempt.
    virtual Vec3 FacingPoint() const { return kGoalPosition; }
    virtual void ShowInstructions() { ShowBubble(Instructions()); }
    /// Whether the tutorial hand should show the player how to swipe.
    virtual bool ShouldShowTutorialHand() const;
    virtual void ShowOutcome(bool isSuccess);

    Ref<PratciseCheckpoint> pc;  ///< in the goal; only shows the result of a shot

private:
    void OnAttemptEnded(bool isSuccess) override;

    Ref<Object> playerPos;
    Ref<TackleLine> aimLine;
    ShotAim aim;
    float aimLineLength = 0;
};

}  // namespace Corvane::KeldarFootball
