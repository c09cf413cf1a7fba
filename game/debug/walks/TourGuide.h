#pragma once

#include "engine/base/Registration.h"
#include "game/debug/walks/MenuNavigator.h"

namespace Corvane::KeldarFootball {

class NodeMap;

/// Plays the whole game with simulated touches, for automated tests. At each stop, only the first match or level is
/// played on the pitch. The others are simulated, and 70 % of them are won. Steps that fail are retried.
class TourGuide : public MenuNavigator {
public:
    using MenuNavigator::MenuNavigator;
    static constexpr std::string_view kClockOffsetKey = "tourAway";

    /// Saves how far the game's clock is ahead of the system clock, so that the next run continues at the same game
    /// time.
    void SaveClockOffset(double extraSeconds = 0) const;
    void LeaveApp(double seconds) override;

    /// Call at the start of a stop, so that its first match or level is played on the pitch instead of being simulated.
    void BeginStop() { hasPlayed = false; }
    bool HasPlayed() const { return hasPlayed; }
    bool playsEveryMatch = false;

    /// Plays or simulates the match or level that the menu has requested. Returns immediately if it doesn't start.
    /// Ignores `simulate`.
    Routine Play(std::function<void()> simulate = {}) override;
    /// Dismisses all reward and congratulations screens.
    Routine DismissNotices();
    /// Makes a single attempt to open a screen. The menu may open a team selection or an overview instead.
    Routine OpenScreen(std::string_view screen);
    /// Opens a game mode. If the menu asks for a team first, selects `team`.
    Routine OpenMode(std::string_view mode, int team);
    /// Selects a node on a map, and taps the button in its info panel.
    Routine PlayNode(const NodeMap& map, int id);
    /// Waits up to a second for a control to appear, taps it, and waits until the menu accepts taps again.
    Routine TapAndWait(std::string_view control);
    /// Taps the play button on a match preview, and plays the match.
    Routine PlayPreview();
    bool IsOnScreen(std::string_view screen) const;

private:
    Routine SimulateNext();

    bool hasPlayed = false;
};

/// A part of the game that the tour plays, such as the season. Each step depends on the saved progress, so an
/// interrupted tour can continue. To add a stop, register it with a static Registration.
class TourStop {
public:
    virtual ~TourStop() = default;
    std::string_view name;
    virtual bool IsDone() const = 0;
    /// Takes one step, such as playing the next match. Steps that fail are retried.
    virtual Routine TakeStep(TourGuide& guide) = 0;
};

/// A part of the tour that needs only a single visit.
class SingleVisitStop : public TourStop {
public:
    bool IsDone() const override { return hasVisited; }

protected:
    bool hasVisited = false;
};

}  // namespace Corvane::KeldarFootball
