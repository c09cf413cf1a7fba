#pragma once

#include "game/debug/pitches/PracticePitch.h"

namespace Corvane::KeldarFootball {

enum class ShotResult { None, Caught, Punched, Goal, Wide, Post };

struct Shot {
    float distance = 0;  ///< distance from the goal line
    float power = 0;
    Vec2 goalLineCrossing{0};  ///< where the ball would cross the goal line without a goalkeeper: z and height
    bool isOnTarget = false;
    std::string saveAnimationName;  ///< the goalkeeper's save animation, or empty
    ShotResult result = ShotResult::None;
};

/// A practice scene in which a footballer shoots at a goal with a goalkeeper. A tap on the pitch positions the shooter,
/// and a tap on the goal makes him shoot there. In penalties, the player controls the goalkeeper, and taps the left or
/// right half of the screen to dive. The scenes "shots/second" and "shots/first" use legacy goalkeepers of the second
/// and first generation.
class ShootingGallery : public PracticePitch {
public:
    static void Describe(Type<ShootingGallery>& type);

    Event<const Shot&> ShotEnded;

    Branka& TargetGoal() const;
    SoccerPlayer& Shooter() const { return *homePlayers[0]; }
    /// Positions both footballers for a shot. The shooter has the ball at `ballPosition` and faces the goal.
    void SetUpShot(Vec3 ballPosition);
    /// Makes the shooter aim at the point on the goal line with the z coordinate `targetZ`, and shoot. More power makes
    /// the ball fly higher.
    void Shoot(float targetZ, float power);
    bool IsShooting() const { return bool(shotRoutine); }

    // ---- Penalties: the player is the goalkeeper ----

    void TogglePenalties();
    /// Makes the goalkeeper dive to the left, as seen by the player.
    void DiveLeft();
    void DiveRight();

    // ---- The rules ----

    void PenaltyShotStart(bool) override { setPiece.canBeTaken = false; }

    void OnStart() override;
    void Update() override;

private:
    SoccerPlayer& Goalkeeper() const { return *awayPlayers[0]; }
    void SelectGoalkeeperGeneration();
    bool WouldShooterBeTackled() const;
    void ReturnBallToShooter();
    void OnTouch(Vec2 screenPoint);
    Routine TakePenalties();
    void StartShotTracking(float power);
    Routine TrackShot();
    void PredictShot();
    ShotResult CurrentShotResult() const;
    bool HasHitWoodwork() const;
    std::string GoalkeeperSaveAnimationName() const;

    Vec3 shooterPosition{80, 0, 0};
    Shot shot;
    bool wasBallPunched = false;
    bool isBallReturning = false;  // whether the goalkeeper is returning the ball
    Ref<RunningRoutine> shotRoutine, penaltyRoutine;
    float timeSinceShot = 0;  // in seconds
};

}  // namespace Corvane::KeldarFootball
