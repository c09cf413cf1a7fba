#pragma once

#include "game/match/crew/DisplayRecord.h"

namespace Corvane::KeldarFootball {

/// Measures how long a display is visible in a match, and raises the events of DisplayRecord for it.
class DisplayTimer {
public:
    explicit DisplayTimer(std::string_view name) : what(name) {}

    void Begin(const World& world);
    bool IsVisible() const { return isVisible; }
    /// Real seconds since the display appeared; 0 if it isn't visible.
    double VisibleSeconds(const World& world) const { return isVisible ? world.clock.RealTime() - realStartTime : 0; }
    /// True if the display has been visible for `needed` real seconds, so that it can have been read, or if it isn't
    /// visible.
    bool HasBeenRead(const World& world, double needed) const { return !isVisible || VisibleSeconds(world) >= needed; }
    /// Does nothing if the display isn't visible.
    void End(const World& world, bool byTap, std::string details = {});

    /// True if a touch or button press began in this frame. A display that disappears in the same frame was dismissed
    /// by it.
    static bool WasPressedThisFrame(World& world);

private:
    std::string_view what;
    bool isVisible = false;
    double startTime = 0,
           realStartTime = 0;  // when the display appeared: in game time, which may be stopped, and in real time
};

}  // namespace Corvane::KeldarFootball
