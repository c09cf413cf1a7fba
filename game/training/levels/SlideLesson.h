#pragma once

#include "game/control/widgets/TutorialHand.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Helper for levels that teach when and how to slide.
struct SlideLesson {
    SoccerPlayer& defender;
    const SoccerPlayer& dribbler;

    /// True if a slide that starts now would win the ball.
    bool WouldWinBall() const;
    /// The gesture for a slide: a swipe from the defender through the dribbler.
    HandGesture SwipeGesture() const;
};

}  // namespace Corvane::KeldarFootball
