#pragma once

#include "game/legacy/control/LegacyGoalkeeper.h"

namespace Corvane::KeldarFootball::Player::v1 {

/// The animator state for catching a ball at this height.
std::string_view ChooseCatchState(float height);

/// Controls a legacy goalkeeper (version 1). He runs to balls that come close and picks them up. He catches shots near
/// him and dives for the others, sometimes to the wrong side.
class BrankarController : public LegacyGoalkeeper {
public:
    static void Describe(Engine::Type<BrankarController>& type);

    bool IsLocked() const override { return IsSaving() || animator->GetBool("zakrok"); }
    /// The goalkeeper's AI, called every frame. Sends him to a ball that comes close, and otherwise back to his
    /// position.
    void UpdateAI();
    void SetFocusPoint(const ShotPrediction& shot) override;
    void BallOwnerChanged(BallOwner*) override {}
    void GrabBall(float height) override;
    void JumpLeft() override { JumpByInput(false); }
    void JumpRight() override { JumpByInput(true); }
    /// Animation event: the goalkeeper picks up a ball in front of him.
    void PickFromGround();

protected:
    void PlaySave(const LegacySave* save, bool toLeft, float distance) override;
    void BlockBall() override { StartAction("zakrok"); }

private:
    void FollowBall();
    void HandleNearbyBall(BallController& ball);
    void JumpByInput(bool toLeft);
};

}  // namespace Corvane::KeldarFootball::Player::v1
