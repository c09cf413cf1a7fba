#pragma once

#include "game/legacy/control/LegacyGoalkeeperController.h"

namespace Corvane::KeldarFootball::Player::v1 {

/// The animator state for catching a ball at the given height.
std::string_view ChooseCatchState(float height);

/// Controls a legacy goalkeeper (version 1). He picks up balls that come close, catches shots near him, and dives for
/// the others, sometimes to the wrong side.
class BrankarController : public LegacyGoalkeeperController {
public:
    static void Describe(Engine::Type<BrankarController>& type);

    bool IsLocked() const override { return IsSavePendingOrPlaying() || animator->GetBool("zakrok"); }
    /// Moves the goalkeeper to the ball if it comes close, otherwise back to his base position. Called every frame.
    void UpdateAI();
    void SetFocusPoint(const ShotPrediction& shot) override;
    void BallOwnerChanged(BallOwner*) override {}
    void GrabBall(float height) override;
    void JumpLeft() override { StartManualDive(false); }
    void JumpRight() override { StartManualDive(true); }
    /// Called by the animation when the goalkeeper picks up a ball in front of him.
    void PickFromGround();

protected:
    void PlaySave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance) override;
    void BlockBall() override { StartAction("zakrok"); }

private:
    void FollowBall();
    void TryWinBall(BallController& ball);
    void StartManualDive(bool toScreenRight);
};

}  // namespace Corvane::KeldarFootball::Player::v1
