#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Speed, turning and stamina settings of a footballer. Speeds are relative: 0 means standing, 1 running, and more than
/// 1 sprinting. Accelerations are smoothing times in seconds (see Smoothing.h) unless stated otherwise.
struct PlayerMovementSettings {
    static void Describe(Type<PlayerMovementSettings>& type);

    // ---- Animation playback speeds ----
    float globalSpeedMod = 1;
    float globalLocomotionSpeedMod = 1;
    float moveSpeedMod = 1, turnSpeedMod = 1, accSpeedMod = 1, decSpeedMod = 1;
    float animMultWithoutBall = 1.2f;
    float trickSpeedMod = 1, passSpeedMod = 1, shotSpeedMod = 1, tackleSpeedMod = 1, fallSpeedMod = 1;
    float globalGoalkeeperSpeedMod = 1, gkSpeedMod = 1;  ///< for a goalkeeper's saves

    // ---- Running ----
    /// Ground speeds of the running and sprinting animations at playback speed 1, in units per second.
    float baseRunSpeed = 9.2f, baseSprintSpeed = 12.784f;
    float sprintMovementMult = 2;  ///< speed of a full sprint
    float walkingMaxSpeed = 0.5f;
    float sidestepSpeed = 0.5f;  ///< maximum speed of sidesteps
    float acceleration = 0.15f, accelerationWBall = 0.25f, accelerationPenaltyMode = 0.15f;
    float userControlledStartAcceleration = 0.05f;  ///< acceleration of the player's footballer from a standstill
    float decceleration = 0.25f;
    float strafeAcceleration = 8;  ///< turning rate; for goalkeepers, a smoothing time in tenths of a second
    float strafeDecceleration = 0.15f;
    float defaultY = 0.01f;  ///< y position of a footballer on the ground

    // ---- Turning ----
    float turnDelay = 16, lockedTurnSpeed = 1;            ///< how fast Runner::smoothedDir follows desiredDir
    float userControlledTurnDelay = 32;                   ///< value of turnDelay for the player's footballer
    float runningTurnRate = 540, standingTurnRate = 360;  ///< maximum turn rates in degrees per second
    float minTurnSpeed = 1, maxTurnSpeed = 25;            ///< degrees per frame
    float minTurnSpeedWBall = 1, maxTurnSpeedWBall = 6;

    // ---- Stamina ----
    float maxStamina = 7;
    float staminaEndurance = 1;  ///< seconds of sprinting per unit of stamina
    float staminaRechargeSpeedMod = 1.75f;
};

struct CelebrationAnimation {
    static void Describe(Type<CelebrationAnimation>& type);
    int longClipId = 1, shortClipId = -1;  ///< clips for celebrating after a run and in place
    float startDistance = 0;               ///< distance from the celebration spot at which the run ends
};

}  // namespace Corvane::KeldarFootball
