#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

/// Teams for runs in which the choice of team doesn't matter.
inline constexpr int kTestClubId = 3, kTestNationId = 109;

class MainMenu;

/// Navigates the menu with simulated touches. Used by the automated runs of all game modes, which start and end on the
/// home screen. The owner must survive scene changes.
///
///     co_await navigator.LoadMenu();
///     co_await navigator.GoTo("season");
///     if (navigator.LastVisit().isShown) …
///     co_await navigator.GoHome(MenuNavigator::BackMethod::HeaderButton);
class MenuNavigator {
public:
    explicit MenuNavigator(Component& owner) : owner(owner), touches(owner) {}
    virtual ~MenuNavigator() = default;

    static constexpr float kTimeout = 10;  ///< maximum time to wait, in seconds

    struct ScreenVisit {
        bool isShown = false;  ///< false if the screen couldn't be loaded
        float loadTime = 0;    ///< simulated seconds from the tap until the screen accepted taps
    };
    enum class BackMethod {
        HeaderButton,  ///< the Back or home button in the header
        BackKey,       ///< the device's Back key
    };

    /// Loads the menu, as the game does after a match, and waits until it accepts taps.
    Routine LoadMenu();
    /// Opens a screen by tapping its button on the home screen or the events screen, and waits until it accepts taps.
    Routine GoTo(std::string_view screenName);
    Routine GoHome(BackMethod backMethod);
    /// Selects a team in the list of teams, and confirms the selection.
    Routine ChooseTeam(int teamId);

    /// Whether matches are simulated instead of played, to save time.
    bool shouldSimulateMatches = false;
    /// Plays the match or level requested by the menu, and returns once the menu is open again. If `simulateMatch` is
    /// set, calls it to save a simulated result instead of playing.
    virtual Routine PlayPendingMatch(std::function<void()> simulateMatch = {});

    /// Waits until the menu is open again after a match or a level. Logs a message if this takes longer than any match
    /// could last.
    Routine WaitForMenu();

    /// Simulates leaving the app and returning to the same screen after the given number of seconds.
    virtual void LeaveApp(double secondsAway);

    const ScreenVisit& LastVisit() const { return lastVisit; }
    /// The number of times that the last call of GoHome pressed a back or home button.
    int BackPressCount() const { return backPressCount; }
    /// The reason why the player can't continue on the home screen, or an empty string if they can:
    ///
    ///     home         the home screen isn't shown
    ///     buttons      its buttons ignore taps
    ///     indicator    the loading indicator is still visible
    std::string_view FindHomeScreenProblem() const;

    SimulatedTouches& Touches() { return touches; }
    /// Waits until the current screen accepts taps. Dismisses the screen's tip if there is one.
    Routine WaitUntilScreenReady();

protected:
    MainMenu& Menu() const;

private:
    const Object* FindScreenButton(std::string_view screenName) const;
    Routine TapScreenButton(std::string_view screenName);

    Component& owner;
    SimulatedTouches touches;
    ScreenVisit lastVisit;
    int backPressCount = 0;
};

}  // namespace Corvane::KeldarFootball
