#pragma once

#include "game/debug/walks/LeagueSteps.h"
#include "game/debug/walks/MenuTrip.h"

namespace Corvane::KeldarFootball {

/// Plays a season or career by touch, starting on the home screen, and prints each step.
class LeagueWalk : public MenuTrip {
protected:
    explicit LeagueWalk(const LeagueSteps& league) : league(league) {}
    /// Clears end-of-season screens that an earlier run has left pending.
    static void ClearPendingEndings();

    Routine Touch(SimulatedTouches::TouchTarget control);
    /// Chooses a club, starting on the home screen. `tapCount` is the number of taps until the clubs are shown.
    Routine ChooseClub(std::string_view screen, int club, int tapCount);
    /// Plays or simulates the next match, from tapping its button until the menu accepts taps again.
    Routine PlayMatch(const char* play);
    bool WasPlayed() const { return wasPlayed; }

    const LeagueSteps& league;
    MenuNavigator* navigator = nullptr;
    int touchCount = 0;

private:
    bool wasPlayed = false;
};

}  // namespace Corvane::KeldarFootball
