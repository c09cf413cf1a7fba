#pragma once

#include "engine/scene/Object.h"

namespace Corvane::KeldarFootball {

/// Names of the collision layers on a pitch.
struct PitchLayers {
    static constexpr std::string_view Ball = "Ball";  ///< the ball's pick-up sphere, enabled while nobody has the ball
    /// The ball's trigger collider, which detects goals, lines and goalkeepers. Always enabled.
    static constexpr std::string_view BallGoalTrigger = "ball goal trigger";
    static constexpr std::string_view GoalKeeper = "GoalKeeper";        ///< a goalkeeper's body
    static constexpr std::string_view FieldPlayer = "FieldPlayer";      ///< the body of any other footballer
    static constexpr std::string_view PratciseFluff = "PratciseFluff";  ///< dummies and targets
    static constexpr std::string_view GoalFrame = "steny brany";        ///< posts, bars, nets and boards
    static constexpr std::string_view Goal = "goal";                    ///< the volume inside a goal
    static constexpr std::string_view BehindGoal = "behind goal";       ///< beyond a goal line, but outside the goal
    static constexpr std::string_view Aut = "aut";                      ///< beyond a touchline
    static constexpr std::string_view Ground = "ground";       ///< hit by touch raycasts; its top is the pitch surface
    static constexpr std::string_view GoalWall = "goal wall";  ///< hit by touch raycasts; the whole plane of a goal
};

}  // namespace Corvane::KeldarFootball
