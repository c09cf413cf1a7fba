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
    Switch,  ///< control another footballer
    Shot,
    FirstTimeShot,
    Slide
};

struct GestureSituation {
    SetPiece::Kind setPiece = SetPiece::None;  ///< a set piece of the player's team
    bool isFacingPenalty = false;

    bool canDive = false;       ///< the player controls a goalkeeper, who may dive to both sides
    bool canPressPass = false;  ///< ControlLayout offers passes
    bool canPressShoot = false;
    bool canShoot = false;  ///< the footballer is free to kick
    bool canSlide = false;

    bool hasBall = false;
    bool isPassComing = false;  ///< the ball is on its way to the footballer
    bool canPlayFirstTimeShot = false;
    bool canSwipeGoalKick = false;
};

GestureAction ActionForTap(const GestureSituation& situation);
GestureAction ActionForSwipe(const GestureSituation& situation);

}  // namespace Corvane::KeldarFootball
