#pragma once

#include "engine/base/Registration.h"
#include "game/debug/walks/MenuNavigator.h"

namespace Corvane::KeldarFootball {

class NodeMap;

/// Plays the game's menus, matches and levels as a player would, for automated tours of the whole game. The first match
/// or level at each stop is played on the pitch. The others are simulated, and 70 % of them are won. Anything that
/// fails is retried.
class TourGuide : public MenuNavigator {
public:
    using MenuNavigator::MenuNavigator;
    static constexpr std::string_view kClockOffsetKey = "tourAway";

    /// Saves how far the player's clock is ahead of the system clock, so that later runs can continue at the same time.
    void SaveClockOffset(double extraSeconds = 0) const;
    void LeaveApp(double seconds) override;

    /// Call at the start of a stop, so that its first match or level is played on the pitch.
    void BeginStop() { hasPlayed = false; }
    bool HasPlayed() const { return hasPlayed; }
    bool playsEveryMatch = false;

    /// Plays or simulates the match or level that the menu has requested. Returns immediately if it doesn't start.
    /// `simulate` is ignored, because the tour simulates matches itself.
    Routine Play(std::function<void()> simulate = {}) override;
    /// Dismisses all rewards and congratulations that are shown.
    Routine DismissNotices();
    /// Tries once to open a screen. The menu may show a team selection or an overview instead.
    Routine OpenScreen(std::string_view screen);
    /// Opens the screen of a competition. If the menu asks for a team, chooses `team`.
    Routine OpenMode(std::string_view mode, int team);
    /// Selects a node on a map, and taps the button in its panel.
    Routine PlayNode(const NodeMap& map, int id);
    /// Taps a control, which may take up to a second to appear, and waits until the menu accepts taps.
    Routine TapAndWait(std::string_view control);
    /// Taps the button on a match preview, and plays the match.
    Routine PlayPreview();
    bool IsOnScreen(std::string_view screen) const;

private:
    Routine SimulateNext();

    bool hasPlayed = false;
};

/// A part of the game that the tour plays, starting on the home screen. The next step depends on the saved progress, so
/// an interrupted tour can continue. Stops register themselves with a Registration.
class TourStop {
public:
    virtual ~TourStop() = default;
    std::string_view name;
    virtual bool IsDone() const = 0;
    /// Takes one step, such as playing the next match. If the step fails, it is retried.
    virtual Routine TakeStep(TourGuide& guide) = 0;
};

/// A stop that is done after one visit.
class SingleVisitStop : public TourStop {
public:
    bool IsDone() const override { return hasVisited; }

protected:
    bool hasVisited = false;
};

}  // namespace Corvane::KeldarFootball
