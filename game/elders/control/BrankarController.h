#pragma once

#include "game/elders/control/ElderKeeper.h"

namespace Corvane::KeldarFootball::Player::v1 {

/// The state of the clip that gathers a ball at that height.
std::string_view ChooseGather(float height);

/// A goalkeeper of the first generation. He walks to a ball that comes near him and gathers it, and dives for others.
/// When he is to fail, he dives to the wrong side.
class BrankarController : public ElderKeeper {
public:
    static void Describe(Engine::Type<BrankarController>& type);

    bool IsLocked() const override { return IsSaving() || animator->GetBool("zakrok"); }
    /// What the computer's keeper decides: he goes to a ball that comes near, else back to his place.
    void Decide();
    void SetFocusPoint(const ShotPrediction& shot) override;
    void BallOwnerChanged(BallOwner*) override {}
    void GrabBall(float height) override;
    void JumpLeft() override { JumpByInput(false); }
    void JumpRight() override { JumpByInput(true); }
    /// Called by a clip: he takes a ball that lies before him.
    void PickFromGround();

protected:
    void Play(const ElderSave* save, bool toLeft, float distance) override;
    void Block() override { StartAction("zakrok"); }

private:
    void FollowBall();
    void MeetBall(BallController& ball);
    void JumpByInput(bool toLeft);
};

}  // namespace Corvane::KeldarFootball::Player::v1
