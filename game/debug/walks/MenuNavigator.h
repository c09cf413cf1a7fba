#pragma once

#include "game/debug/thumbs/SimulatedTouches.h"

namespace Corvane::KeldarFootball {

inline constexpr int kTestClub = 3, kTestNation = 109;  ///< the teams for runs that can use any

class MainMenu;

/// Navigates the menu by touch, as a player does. Runs for all modes use this class, and begin and end at home. The
/// owner has to survive scene changes.
///
///     co_await navigator.Enter();
///     co_await navigator.GoTo("season");
///     if (navigator.LastVisit().isShown) …
///     co_await navigator.GoHome(MenuNavigator::Back::Header);
class MenuNavigator {
public:
    explicit MenuNavigator(Component& owner) : owner(owner), touches(owner) {}
    virtual ~MenuNavigator() = default;

    static constexpr float kTimeout = 10;  ///< seconds to wait at most

    struct Visit {
        bool isShown = false;  ///< false if it couldn't be loaded
        float loadTime = 0;    ///< simulated seconds from the touch until it accepted taps
    };
    enum class Back {
        Header,  ///< Back in the header, or its home button
        Key,     ///< the device's Back key
    };

    /// Loads the menu, as after play, and waits until it accepts taps.
    Routine Enter();
    /// Touches the button of a screen, at home or on the events screen, and waits until the screen accepts taps.
    Routine GoTo(std::string_view screen);
    Routine GoHome(Back backMethod);
    /// Chooses a team in the team list of a mode, and confirms.
    Routine ChooseTeam(int id);

    /// True if matches are simulated instead of played, to save time.
    bool simulatesMatches = false;
    /// Call this after the menu has requested a match or a level. Plays it to its end, or calls `simulate`, which can
    /// save a result the way a match does. Returns when the menu is open again.
    virtual Routine Play(std::function<void()> simulate = {});

    /// Waits for the menu while a match or a level is played. The log only mentions it if that takes longer than any
    /// match can.
    Routine AwaitReturn();

    /// Simulates that the player leaves the app, and returns to the same screen after a number of seconds.
    virtual void LeaveApp(double seconds);

    const Visit& LastVisit() const { return lastVisit; }
    /// How often GoHome had to go back.
    int BackPressCount() const { return backPressCount; }
    /// What prevents the player from continuing at home: "home" isn't shown, "buttons" ignore taps, or an "indicator"
    /// is still up. Empty if nothing does.
    std::string_view Obstacle() const;

    SimulatedTouches& Touches() { return touches; }
    /// Waits until the current screen accepts taps. Dismisses a tip first.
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
