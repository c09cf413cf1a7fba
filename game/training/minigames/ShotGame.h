#pragma once

#include "game/training/levels/shots/FreeKickAiming.h"
#include "game/training/minigames/MiniGame.h"

namespace Corvane::KeldarFootball {

/// Settings that differ between games with shots.
struct ShotGameSettings {
    bool isFreeKick = true;                ///< false: with swipe controls, shots are taken from the right penalty spot
    float maxPenaltyPower = 1;             ///< maximum power from the penalty spot
    bool onlyAllowsUpwardSwipes = true;    ///< only swipes up the screen count
    bool cameraFollowsBall = false;        ///< the camera follows the ball after the kick
    float initialYaw = 90;                 ///< 90: to the right; -90: to the left
    std::optional<Vec2> elevationRange{};  ///< limits of the arrow, in degrees
    float initialElevation = 15;
    // Overrides for how the player's input is converted to a shot. Unset values keep the ball's defaults.
    std::optional<Vec2> referenceDistances{}, swipeReferenceDistances{}, swipeGoalHeights{}, minShotAngles{};
    std::optional<float> swipePowerFactor{}, slowSwipeSpeedFactor{};
    std::optional<Vec2> swipeLengthRange{};  ///< shortest swipe and full-power swipe, as distances on the pitch
};

/// Base class of games in which the player shoots at targets from a fixed spot, with the camera behind the ball.
class ShotGame : public MiniGame, public FreeKickAiming {
public:
    static void Describe(Type<ShotGame>& type);

    void Init(const PratciseDefinition& level) override;
    void Next() override;
    using MiniGame::Success;
    void Success(bool isCheckpoint) override;

protected:
    explicit ShotGame(const ShotGameSettings& settings) : settings(settings) {}

    /// Prepares the ball, the shooter, the camera and the controls for a shot. Call from Restart, and before each
    /// further shot of the same attempt.
    void BeginShot();
    /// Whether the ball was shot in this frame. Call every frame. Returns true only once per shot.
    bool DetectShot();
    bool HasShotBeenTaken() const { return ballShot; }
    /// Extra time in seconds for a shot that is still in the air when the time is up.
    float GracePeriod() const { return ballShot ? 2.0f : 0.0f; }
    SoccerPlayer& Shooter() const { return *players[0]; }
    bool IsShotFromPenaltySpot() const { return !settings.isFreeKick && Controls().IsSwipe(); }

    void OnAttemptEnded(bool isSuccess) override;

    const ShotGameSettings& settings;

private:
    ControlLayout ShotControls() const;
    AimSettings MakeAimSettings() const;
    void CalibrateSwipes();
    bool ballShot = false;
};

}  // namespace Corvane::KeldarFootball
