#pragma once

#include "engine/base/Clock.h"

namespace Corvane::Engine {

/// Decides how many points the world is drawn with: fewer where the graphics chip is late with all of them. Whoever
/// plays sees each change, so there are three at most.
class Sharpness {
public:
    /// For a picture of the world that came `passed` seconds after the last one, of which the program itself worked for
    /// `own`. Answers a share of the screen's width and height.
    float ShareFor(double passed, double own);

    double period = Clock::kFrame;  ///< of pictures that come in time

private:
    int step = 0;
    bool hasHelped = false, isSettled = false;
    double periods = 0, atFirst = 0;  // since the last decision; for a picture with all points
    int pictures = 0;
};

}  // namespace Corvane::Engine
