#pragma once

#include "game/control/widgets/TutorialHand.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Determines when to start a sliding tackle, and how to swipe for it. Used by levels that teach sliding tackles.
struct SlideLesson {
    SoccerPlayer& defender;
    const SoccerPlayer& dribbler;

    /// Whether a slide started now would win the ball.
    bool WouldWinBall() const;
    /// The swipe that makes the defender slide: from the defender through the dribbler.
    HandGesture SwipeGesture() const;
};

}  // namespace Corvane::KeldarFootball
