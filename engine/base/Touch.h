#pragma once

#include "engine/base/Math.h"

namespace Corvane::Engine {

enum class TouchPhase {
    Began,
    Moved,
    Still,
    Ended,
    Cancelled,  ///< ended by the system; the gesture has no effect
};

/// A finger on the screen in this frame, or the mouse.
struct Touch {
    int fingerId = 0;  ///< 0 or above; the same from Began to Ended
    TouchPhase phase = TouchPhase::Still;
    Vec2 position{0};  ///< in pixels from the lower left corner
    Vec2 delta{0};     ///< in pixels, since the last frame

    bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Cancelled; }
};

}  // namespace Corvane::Engine
