#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

inline constexpr int kTestClub = 3, kTestNation = 109;  ///< teams for runs in which the choice of team doesn't matter

class MainMenu;

/// Navigates the menu with simulated touches. Runs for all game modes use this class, and start and end on the home
/// screen. The owner has to survive scene changes.
///
///     co_await navigator.Enter();
///     co_await navigator.GoTo("season");
///     if (navigator.LastVisit().isShown) …
///     co_await navigator.GoHome(MenuNavigator::Back::Header);
class MenuNavigator {
public:
    explicit MenuNavigator(Component& owner) : owner(owner), touches(owner) {}
    virtual ~MenuNavigator() = default;

    static constexpr float kTimeout = 10;  ///< maximum time to wait, in seconds

    struct Visit {
        bool isShown = false;  ///< false if the screen couldn't be loaded
        float loadTime = 0;    ///< simulated seconds from the tap until the screen accepted taps
    };
    enum class BackMethod {
        Header,  ///< the Back or home button in the header
        Key,     ///< the device's Back key
    };

    /// Loads the menu, as the game does after a match, and waits until it accepts taps.
    Routine LoadMenu();
    /// Opens a screen by tapping its button on the home screen or the events screen, and waits until the screen accepts
    /// taps.
    Routine GoTo(std::string_view screen);
    Routine GoHome(BackMethod backMethod);
    /// Selects a team in a mode's team list, and confirms.
    Routine ChooseTeam(int id);

    /// True if matches are simulated instead of played, to save time.
    bool simulatesMatches = false;
    /// Call after the menu has requested a match or a level. Plays it to the end or, if `simulate` is set, calls that
    /// function, which can save a result as a match would. Returns once the menu is open again.
    virtual Routine Play(std::function<void()> simulate = {});

    /// Waits until the menu is open again after a match or a level. Logs the wait only if it takes longer than any
    /// match can.
    Routine AwaitReturn();

    /// Simulates that the player leaves the app and returns to the same screen after a number of seconds.
    virtual void LeaveApp(double seconds);

    const Visit& LastVisit() const { return lastVisit; }
    /// The number of times that the last call of GoHome had to go back.
    int BackPressCount() const { return backPressCount; }
    /// Returns what prevents the player from continuing on the home screen, or an empty text if nothing does:
    ///
    ///     home         the home screen isn't shown
    ///     buttons      its buttons ignore taps
    ///     indicator    the loading indicator is still visible
    std::string_view HomeScreenObstacle() const;

    SimulatedTouches& Touches() { return touches; }
    /// Waits until the current screen accepts taps. If a tip is shown, dismisses it first.
    Routine WaitUntilReady();

protected:
    MainMenu& Menu() const;

private:
    const Object* FindButton(std::string_view screen) const;
    Routine TapScreenButton(std::string_view screen);

    Component& owner;
    SimulatedTouches touches;
    Visit lastVisit;
    int backPressCount = 0;
};

}  // namespace Corvane::KeldarFootball
