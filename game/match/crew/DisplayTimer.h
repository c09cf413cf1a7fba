#pragma once

#include "game/match/crew/DisplayRecord.h"

namespace Corvane::KeldarFootball {

/// Measures how long something is displayed during a match, and raises the DisplayRecord events for it.
class DisplayTimer {
public:
    explicit DisplayTimer(std::string_view name) : elementName(name) {}

    void Begin(const World& world);
    bool IsRunning() const { return isRunning; }
    /// How long the display has been visible, in real seconds, or 0 if it isn't visible.
    double ElapsedSeconds(const World& world) const { return isRunning ? world.clock.RealTime() - realStartTime : 0; }
    /// Whether the display has been visible for at least `minSeconds` of real time, so that the player could read
    /// it. Also true if it isn't visible.
    bool IsMinDisplayTimeOver(const World& world, double minSeconds) const {
        return !isRunning || ElapsedSeconds(world) >= minSeconds;
    }
    /// Ends the measurement and raises DisplayRecord::Disappeared. `wasDismissedByPlayer` is true if the player
    /// dismissed the display. Does nothing if the display isn't visible.
    void End(const World& world, bool wasDismissedByPlayer, std::string details = {});

    /// Whether a touch or button press began in this frame. If so, a display that disappears now was dismissed by the
    /// player.
    static bool WasInputPressedThisFrame(World& world);

private:
    std::string_view elementName;
    bool isRunning = false;
    // When the display appeared, in game time and in real time.
    double startTime = 0, realStartTime = 0;
};

}  // namespace Corvane::KeldarFootball
