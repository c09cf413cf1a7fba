#pragma once

#include "game/match/crew/DisplayRecord.h"

namespace Corvane::KeldarFootball {

/// Measures how long a match shows something, and raises Shown::began and Shown::ended for it.
class DisplayTimer {
public:
    explicit DisplayTimer(std::string_view what) : what(what) {}

    void Begin(const World& world);
    bool IsUp() const { return isUp; }
    /// Real seconds since it appeared; 0 if it isn't visible.
    double Seconds(const World& world) const { return isUp ? world.clock.RealTime() - since : 0; }
    /// True if it has been visible for `needed` real seconds, so that a person can have read it, or if it isn't
    /// visible.
    bool IsRead(const World& world, double needed) const { return !isUp || Seconds(world) >= needed; }
    /// Does nothing if it isn't visible.
    void End(const World& world, bool byTap, std::string details = {});

    /// True if a touch or button press began in this frame. What disappears now was dismissed by it.
    static bool IsTapped(World& world);

private:
    std::string_view what;
    bool isUp = false;
    double at = 0, since = 0;  // when it appeared: in game time, which may be stopped, and in real time
};

}  // namespace Corvane::KeldarFootball
