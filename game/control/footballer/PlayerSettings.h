#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Speed, turning and stamina settings of a v3 footballer. A speed of 0 is standing, 1 running and above 1 sprinting.
/// Accelerations are smoothing times in seconds (see Smoothing.h), except `strafeAcceleration`, which is a turning
/// rate.
struct PlayerSettings {
    static void Describe(Type<PlayerSettings>& type);

    // ---- Playback speeds of the clips ----
    float globalSpeedMod = 1;
    float globalLocomotionSpeedMod = 1;
    float moveSpeedMod = 1, turnSpeedMod = 1, accSpeedMod = 1, decSpeedMod = 1;
    float animMultWithoutBall = 1.2f;
    float trickSpeedMod = 1, passSpeedMod = 1, shotSpeedMod = 1, tackleSpeedMod = 1, fallSpeedMod = 1;
    float globalGoalkeeperSpeedMod = 1, gkSpeedMod = 1;  ///< for a goalkeeper's saves

    // ---- Running ----
    /// Speeds of the clips at playback speed 1, in units per second.
    float baseRunSpeed = 9.2f, baseSprintSpeed = 12.784f;
    float sprintMovementMult = 2;  ///< the speed of a full sprint
    float walkingMaxSpeed = 0.5f;
    float steppingSpeed = 0.5f;  ///< maximum speed of sidesteps
    float acceleration = 0.15f, accelerationWBall = 0.25f, accelerationPenaltyMode = 0.15f;
    float steeredStart = 0.05f;  ///< acceleration from standing for the player's footballer, who sets off at half speed
    float decceleration = 0.25f;
    float strafeAcceleration = 8;
    float strafeDecceleration = 0.15f;
    float defaultY = 0.01f;  ///< his height above y = 0

    // ---- Turning ----
    float turnDelay = 16, lockedTurnSpeed = 1;            ///< how fast Runner::timedDir follows desiredDir
    float steeredTurnDelay = 32;                          ///< turnDelay while the stick controls him
    float runningTurnRate = 540, standingTurnRate = 360;  ///< maximum turn rates in degrees per second
    float minTurnSpeed = 1, maxTurnSpeed = 25;            ///< degrees per frame
    float minTurnSpeedWBall = 1, maxTurnSpeedWBall = 6;

    // ---- Stamina ----
    float maxStamina = 7;
    float staminaEndurance = 1;  ///< seconds of sprint per unit of stamina
    float staminaRechargeSpeedMod = 1.75f;
};

struct CelebrationAnimation {
    static void Describe(Type<CelebrationAnimation>& type);
    int longClipId = 1, shortClipId = -1;  ///< clips for a celebration after a run and on the spot
    float startDistance = 0;               ///< distance from the spot at which he stops running
};

}  // namespace Corvane::KeldarFootball
