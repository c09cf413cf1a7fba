#pragma once

namespace Corvane::KeldarFootball {

/// The nets of both goals, as distances from the centre of the pitch. They stop the player's footballer.
struct GoalNetBounds {
    float line = 100, back = 103, side = 8.2f;
};

/// How footballers, the ball and the controls behave in a match or level. The defaults are those of a match, and
/// kLevelPlaySettings has those of training levels. A game mode can change them in MatchMode::PrepareMatch, and a
/// level's script in GameBase::playSettings.
struct PlaySettings {
    // ---- Footballers ----

    /// Whether the team AI moves the footballers. If false, only the player and the level's script move them.
    bool usesTeamAi = true;
    float baseSpeed = 1;      ///< running speed, relative to a normal match
    float baseAnimSpeed = 1;  ///< playback speed of the footballers' animations
    /// Whether passer and receiver adapt to each other: the passer aims at where the receiver is when he kicks, and the
    /// receiver runs towards the ball, or after it. If false, the ball goes where the player aimed, and the receiver
    /// waits there.
    bool adaptsPasses = true;
    bool hasTrickCooldown = true;        ///< footballers have to wait for a second between two tricks
    bool canDribbleIntoOwnGoal = false;  ///< whether footballers can run over their own goal line with the ball
    GoalNetBounds goalNets = {};

    // ---- Goalkeepers ----

    /// Whether goalkeepers play as in a match. For example, they keep their distance from attackers, punch hard shots
    /// away, and react later to shots from close range. If false, they are easier to beat.
    bool hasMatchGoalkeepers = true;
    bool canTrickGoalkeepers = true;  ///< goalkeepers don't tackle a footballer who is performing a trick
    float keeperTackleReach = 3;      ///< the distance at which a goalkeeper's tackle wins the ball, in units
    /// The speed of the ball after a punch, as a fraction of its speed before. At 0.5, strikers in front of goal could
    /// simply tap it in.
    float punchedBallSpeed = 1;

    // ---- Controls ----

    /// Whether the player gets control of the footballer closest to the ball after a shot, a lost ball or a deflection.
    bool hasAutomaticSwitching = true;
    bool aimShotsAtGoal = true;  ///< shots always go towards the opposing goal
    /// With swipe controls, a finger that is on the pitch when play resumes makes the footballer chase the ball.
    bool storesInterruptedTouches = true;
    bool canSwipeGoalKicks = true;     ///< if false, goal kicks can only be aimed with a tap
    float tappedGoalKickDistance = 1;  ///< length of a goal kick, relative to the distance to the tapped point
    bool showsLandingMarker = true;    ///< a marker shows where a pass will land
};

inline constexpr PlaySettings kLevelPlaySettings{.usesTeamAi = false,
                                                 .adaptsPasses = false,
                                                 .hasTrickCooldown = false,
                                                 .canDribbleIntoOwnGoal = true,
                                                 .hasMatchGoalkeepers = false,
                                                 .canTrickGoalkeepers = false,
                                                 .keeperTackleReach = 1.5f,
                                                 .punchedBallSpeed = 0.5f,
                                                 .hasAutomaticSwitching = false,
                                                 .aimShotsAtGoal = false,
                                                 .storesInterruptedTouches = false,
                                                 .canSwipeGoalKicks = false,
                                                 .tappedGoalKickDistance = 0.65f,
                                                 .showsLandingMarker = false};

}  // namespace Corvane::KeldarFootball
