#pragma once

#include "game/control/widgets/TutorialHand.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Determines when and how the player should slide, for levels that teach it.
struct SlideLesson {
    SoccerPlayer& defender;
    const SoccerPlayer& dribbler;

    /// Returns whether a slide would win the ball if it started now.
    bool WouldWinBall() const;
    /// Returns the swipe that makes the defender slide, which leads from him through the dribbler.
    HandGesture SwipeGesture() const;
};

}  // namespace Corvane::KeldarFootball
