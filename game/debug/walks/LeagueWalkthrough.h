#pragma once

#include "game/debug/walks/MenuScenario.h"
#include "game/debug/walks/SimulatedLeague.h"

namespace Corvane::KeldarFootball {

/// Base class for automated runs that play a season or career through the menu, and print each match.
class LeagueWalkthrough : public MenuScenario {
protected:
    explicit LeagueWalkthrough(const SimulatedLeague& league) : league(league) {}
    /// Clears the end-of-season screens that an earlier run has left pending.
    static void ClearPendingSeasonEndScreens();

    Routine TapAndWait(SimulatedTouches::TouchTarget target);
    /// Opens `screenName` from the home screen, and chooses a club. `tapsToClubList` is the number of taps needed to
    /// reach the list of clubs.
    Routine ChooseClub(std::string_view screenName, int clubId, int tapsToClubList);
    /// Taps `playButtonPath`, plays or simulates the next match, and returns once the menu accepts taps again.
    Routine PlayMatch(const char* playButtonPath);
    bool WasMatchSaved() const { return wasMatchSaved; }

    const SimulatedLeague& league;
    MenuNavigator* navigator = nullptr;
    int tapCount = 0;

private:
    bool wasMatchSaved = false;
};

}  // namespace Corvane::KeldarFootball
