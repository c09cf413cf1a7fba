#pragma once

#include "game/debug/walks/MenuTrip.h"
#include "game/debug/walks/SimulatedLeague.h"

namespace Corvane::KeldarFootball {

/// Base class for runs that play a season or career from the menu with simulated touches, and print each match.
class LeagueWalk : public MenuTrip {
protected:
    explicit LeagueWalk(const SimulatedLeague& league) : league(league) {}
    /// Clears end-of-season screens that an earlier run has left pending.
    static void ClearPendingEndings();

    Routine TapAndWait(SimulatedTouches::TouchTarget control);
    /// Chooses a club, starting on the home screen. `tapCount` is the number of taps that it takes to reach the list of
    /// clubs.
    Routine ChooseClub(std::string_view screen, int club, int tapCount);
    /// Plays or simulates the next match. Starts by tapping `playButton`, and returns once the menu accepts taps
    /// again.
    Routine PlayMatch(const char* playButton);
    bool WasMatchSaved() const { return wasMatchSaved; }

    const SimulatedLeague& league;
    MenuNavigator* navigator = nullptr;
    int touchCount = 0;

private:
    bool wasMatchSaved = false;
};

}  // namespace Corvane::KeldarFootball
