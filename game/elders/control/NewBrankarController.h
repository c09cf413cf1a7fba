#pragma once

#include "game/elders/control/ElderKeeper.h"

namespace Corvane::KeldarFootball::Player::v2 {

/// Where a shot passes a keeper, and whether he is to fail.
struct ShotPlace {
    float distance = 0, height = 0;  ///< to his side, and above the grass
    float goalWidth = 16, goalHeight = 5.4f;
    bool misses = false;      ///< he jumps high for a low ball, or low for a high one
    bool isMirrored = false;  ///< he jumps to the other side
};
/// The animator's state for the save.
std::string_view ChooseSave(const ShotPlace& shot);

/// A goalkeeper of the second generation. He turns his side to the shot, and his dive is stretched along the goal line.
class NewBrankarController : public ElderKeeper {
public:
    static void Describe(Engine::Type<NewBrankarController>& type) { type.Base<ElderKeeper>(); }

    void Update() override;
    bool GuardsByHimself() const override;
    void SetFocusPoint(const ShotPrediction& shot) override;
    void BallOwnerChanged(BallOwner* owner) override;
    void JumpLeft() override { JumpByInput(false); }
    void JumpRight() override { JumpByInput(true); }
    /// Rushes at an attacker.
    void DoVybeh(int num);
    /// Called by a clip when his hands are where the ball should be: from here on it is no longer stretched.
    void Dummy() override { stretch = 1; }

protected:
    void Play(const ElderSave* save, bool toLeft, float distance) override;
    void Block() override { DoVybeh(1); }

private:
    // Against an attacker, or for a free ball.
    void Guard();
    void Approach(Vec3 point);
    void StepOut(Vec3 guard);
    void Engage(SoccerPlayer& attacker);

    struct Miss {
        bool isWrong = false, isMirrored = false;
    };
    bool IgnoresShot(const ShotPrediction& shot) const;
    Miss RollMiss() const;
    void AnswerShot(const ShotPrediction& shot);
    void JumpByInput(bool toLeft);
};

}  // namespace Corvane::KeldarFootball::Player::v2
