#pragma once

#include "game/pitch/contracts/SetPiece.h"

namespace Corvane::KeldarFootball {

enum class GestureAction {
    None,
    Dive,
    ThrowIn,
    Corner,
    GoalKickPass,
    GoalKick,
    Penalty,
    Pass,
    FirstTimePass,
    SwitchPlayer,  ///< switches to another footballer
    Shot,
    FirstTimeShot,
    Slide
};

struct GestureSituation {
    SetPiece::Kind setPiece = SetPiece::None;  ///< the current set piece if the player's team takes it
    bool isFacingPenalty = false;

    bool canDive = false;       ///< the player controls a goalkeeper who can dive to either side
    bool canPressPass = false;  ///< passing is enabled in ControlLayout
    bool canPressShoot = false;
    bool canShoot = false;  ///< the footballer is able to kick right now
    bool canSlide = false;

    bool hasBall = false;
    bool isAwaitingPass = false;  ///< the ball is on its way to the footballer
    bool canPlayFirstTimeShot = false;
    bool canSwipeGoalKick = false;
};

GestureAction ActionForTap(const GestureSituation& situation);
GestureAction ActionForSwipe(const GestureSituation& situation);

}  // namespace Corvane::KeldarFootball
