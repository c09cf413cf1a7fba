#pragma once

#include "game/legacy/control/LegacyGoalkeeperController.h"

namespace Corvane::KeldarFootball::Player::v2 {

/// Describes where a shot passes a legacy goalkeeper, and whether he misjudges it.
struct ShotSituation {
    float distance = 0, height = 0;  ///< sideways distance, and height above the ground
    float goalWidth = 16, goalHeight = 5.4f;
    bool isWrongHeight = false;  ///< the goalkeeper jumps at the wrong height
    bool isWrongSide = false;    ///< the goalkeeper jumps to the wrong side
};
/// The animator state of the save for this shot.
std::string_view ChooseSaveState(const ShotSituation& shot);

/// Controls a legacy goalkeeper (version 2). He turns sideways to the shot, and the length of his dive is scaled to
/// reach the ball.
class NewBrankarController : public LegacyGoalkeeperController {
public:
    static void Describe(Engine::Type<NewBrankarController>& type) { type.Base<LegacyGoalkeeperController>(); }

    void Update() override;
    bool IsSelfPositioning() const override;
    void SetFocusPoint(const ShotPrediction& shot) override;
    void BallOwnerChanged(BallOwner* owner) override;
    void JumpLeft() override { StartManualDive(false); }
    void JumpRight() override { StartManualDive(true); }
    /// Starts a rush at an attacker.
    void DoVybeh(int animationNumber);
    /// Called by the animation when the goalkeeper's hands should touch the ball. From then on, his movement is no
    /// longer scaled.
    void Dummy() override { saveMotionScale = 1; }

protected:
    void PlaySave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance) override;
    void BlockBall() override { DoVybeh(1); }

private:
    // Moves the goalkeeper towards an attacker or a loose ball, by calling one of the functions below.
    void UpdatePositioning();
    void Approach(Vec3 point);
    void ComeOffLine(Vec3 guardPosition);
    void RushAttacker(SoccerPlayer& attacker);

    struct Mistake {
        bool isWrongHeight = false, isWrongSide = false;
    };
    bool ShouldIgnoreShot(const ShotPrediction& shot) const;
    Mistake RollForMistake() const;
    void RespondToShot(const ShotPrediction& shot);
    void StartManualDive(bool toScreenRight);
};

}  // namespace Corvane::KeldarFootball::Player::v2
