#pragma once

#include "engine/base/Math.h"

namespace Corvane::Engine {

enum class TouchPhase {
    Began,
    Moved,
    Still,
    Ended,
    Cancelled,  ///< ended by the system, so the gesture must have no effect
};

/// The state of a finger on the screen, or of the mouse, in the current frame.
struct Touch {
    int fingerId = 0;  ///< id of the finger, 0 or above; stays the same from Began to Ended
    TouchPhase phase = TouchPhase::Still;
    Vec2 position{0};  ///< in pixels from the lower left corner
    Vec2 delta{0};     ///< in pixels, since the previous frame

    bool HasEnded() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

}  // namespace Corvane::Engine
