#pragma once

#include "engine/scene/Object.h"

namespace Corvane::KeldarFootball {

/// Layers that tell what the ball and the footballers touch.
struct PitchLayers {
    static constexpr std::string_view Ball = "Ball";  ///< its pick-up sphere, there only while nobody has it
    static constexpr std::string_view BallGoalTrigger = "ball goal trigger";  ///< its second sphere, always there
    static constexpr std::string_view GoalKeeper = "GoalKeeper";              ///< a keeper's body
    static constexpr std::string_view FieldPlayer = "FieldPlayer";            ///< anybody else's
    static constexpr std::string_view PratciseFluff = "PratciseFluff";        ///< dummies and targets
    static constexpr std::string_view GoalFrame = "steny brany";              ///< posts, bars, nets and boards
    static constexpr std::string_view Goal = "goal";                          ///< the volume inside a goal
    static constexpr std::string_view BehindGoal = "behind goal";             ///< beyond a goal line, beside the goal
    static constexpr std::string_view Aut = "aut";                            ///< beyond a side line
    static constexpr std::string_view Ground = "ground";       ///< for the rays of touches; its top is the grass
    static constexpr std::string_view GoalWall = "goal wall";  ///< for them too: the whole plane of a goal
};

}  // namespace Corvane::KeldarFootball
