#pragma once

#include "engine/base/Registration.h"
#include "game/debug/walks/MenuNavigator.h"

namespace Corvane::KeldarFootball {

class MapScreen;

/// Plays the whole game with simulated touches, for automated tests. In each part of the game, only the first match or
/// level is played on the pitch. The others are simulated, with a 70 % chance of winning.
class TourNavigator : public MenuNavigator {
public:
    using MenuNavigator::MenuNavigator;
    static constexpr std::string_view kClockOffsetKey = "tourAway";

    /// Saves how far the game's clock is ahead of the system clock, plus `extraSeconds`. The next run then continues at
    /// the same game time.
    void SaveClockOffset(double extraSeconds = 0) const;
    void LeaveApp(double secondsAway) override;

    /// Call at the start of each part of the game, so that its first match or level is played on the pitch instead of
    /// being simulated.
    void BeginSection() { hasPlayedMatch = false; }
    bool HasPlayedMatch() const { return hasPlayedMatch; }
    bool shouldPlayEveryMatch = false;

    /// Plays or simulates the match or level that was started in the menu, and returns when the menu is open again.
    /// Ignores `simulateMatch`, because this class has its own simulation.
    Routine PlayPendingMatch(std::function<void()> simulateMatch = {}) override;
    /// Dismisses all reward and congratulations screens.
    Routine DismissRewardScreens();
    /// Opens a menu screen, and dismisses any rewards that appear. A different screen may be open afterwards, for
    /// example if loading failed or if the player must first select a team.
    Routine OpenScreen(std::string_view screenName);
    /// Opens a game mode. If the menu asks for a team first, selects `teamId`.
    Routine OpenGameMode(std::string_view modeName, int teamId);
    /// Selects a node on a map, and taps the button in its info panel.
    Routine PlayMapNode(const MapScreen& map, int nodeId);
    /// Waits up to a second for a control to appear, taps it, and waits until the menu accepts taps again.
    Routine TapAndWait(std::string_view controlName);
    /// Taps the play button on a match preview, and plays the match.
    Routine PlayMatchFromPreview();
    bool IsScreenOpen(std::string_view screenName) const;

private:
    Routine SimulatePendingMatch();

    bool hasPlayedMatch = false;
};

/// One part of the game, such as the season, that the automated tour plays. Each step depends only on the saved
/// progress, so an interrupted tour can continue. To add a part, register it with a static Registration.
class TourStop {
public:
    virtual ~TourStop() = default;
    std::string_view name;
    virtual bool IsDone() const = 0;
    /// Takes one step, such as playing the next match. Steps that fail are retried.
    virtual Routine TakeStep(TourNavigator& navigator) = 0;
};

/// Base class for parts of the tour that are only visited once. Subclasses set `hasVisited` when they are done.
class SingleVisitStop : public TourStop {
public:
    bool IsDone() const override { return hasVisited; }

protected:
    bool hasVisited = false;
};

}  // namespace Corvane::KeldarFootball
