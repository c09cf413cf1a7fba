#pragma once

#include "game/match/crew/DisplayRecord.h"

namespace Corvane::KeldarFootball {

/// Measures how long something is displayed during a match, and raises the DisplayRecord events for it.
class DisplayTimer {
public:
    explicit DisplayTimer(std::string_view name) : what(name) {}

    void Begin(const World& world);
    bool IsVisible() const { return isVisible; }
    /// Real seconds since the display appeared; 0 if it isn't visible.
    double VisibleSeconds(const World& world) const { return isVisible ? world.clock.RealTime() - realStartTime : 0; }
    /// True if the display has been visible for at least `needed` real seconds, which is long enough to read it, or if
    /// it isn't visible.
    bool HasBeenRead(const World& world, double needed) const { return !isVisible || VisibleSeconds(world) >= needed; }
    /// Does nothing if the display isn't visible.
    void End(const World& world, bool byTap, std::string details = {});

    /// True if a touch or button press began in this frame. If a display disappears in the same frame, the player has
    /// dismissed it.
    static bool WasPressedThisFrame(World& world);

private:
    std::string_view what;
    bool isVisible = false;
    double startTime = 0,
           realStartTime = 0;  // when the display appeared, in game time (which can be stopped) and in real time
};

}  // namespace Corvane::KeldarFootball
