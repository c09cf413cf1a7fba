#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// Shows the player's experience within its level. The training map has one as soon as somebody builds it.
class XpBar : public GameWindow {
public:
    virtual void Setup(int xp, bool xpAnim) = 0;
    virtual void StartLerp(int to) = 0;
};

}  // namespace Corvane::KeldarFootball
