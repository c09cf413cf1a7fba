#pragma once

#include "game/match/crew/MugShotPlayer.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// Shows the coins earned in a career match, and the man of the match.
class CareerResult : public Component {
public:
    static void Describe(Type<CareerResult>& type);

    void Show(const PeriodSummary& summary, const Game& match);
    /// Animates the total number of coins. `progress` runs from 0 (no coins) to 1 (all coins).
    void SetCountUpProgress(float progress);

private:
    void ShowCoins(const MatchCoins& coins, MatchOutcome outcome);
    void ShowManOfTheMatch(const SoccerPlayer* footballer);

    Ref<Text> matchResultText, matchResultCoinsText, goalsScoredText, goalsScoredCoinsText;
    Ref<Text> cleanSheetCoinsText, motmCoinsText, stadiumCoinsText, totalText, totalCoinsText;
    Ref<Image> motmTeamLogo, motmImage;
    Ref<Text> motmName;
    Ref<MugShotPlayer> mugShot;
    int totalCoins = 0;
};

}  // namespace Corvane::KeldarFootball
