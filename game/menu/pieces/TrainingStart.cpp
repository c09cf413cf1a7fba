/*
 * Sets up a Pratcise game with the player's club as the home team and an opponent from the match
 * definition, then hands over to the menu; without a definition, it sets no teams.
 */
#include "game/menu/pieces/TrainingStart.h"

#include "game/catalogue/TeamDatabase.h"
#include "game/modes/Wardrobe.h"

namespace Corvane::KeldarFootball {

int TrainingOpponentOf(const PratciseMatchDefinition& match, int club) {
    // Keeps a club from meeting itself: if it is the away team, awayTeamAlt takes that place.
    return match.awayTeam == club ? match.awayTeamAlt : match.awayTeam;
}

void StartTraining(MainMenu& menu, int nodeId, const PratciseMatchDefinition* match) {
    GameInfo& gameInfo = GameInfo::Instance();
    gameInfo.ResetGame();
    gameInfo.SetPratciseGame(nodeId);
    if (match) {
        const auto& teams = Database::Get<TeamDatabase>();
        TeamChoice playerTeam = FindMode(GameType::Pratcise)->CurrentTeamChoice();
        // A team id of 0 counts as no choice, so the match's home team steps in.
        if (playerTeam.teamId == 0) playerTeam = {.teamId = match->homeTeam};
        const int opponentId = TrainingOpponentOf(*match, playerTeam.teamId);
        const TeamDefinition *club = teams.GetTeamById(playerTeam.teamId), *opponent = teams.GetTeamById(opponentId);
        // Away is the fallback if either club is missing from the database.
        const KitType kit = club && opponent
                                ? ChooseKitAgainst(JerseyOf(*club, playerTeam.kitType, playerTeam.kitId), *opponent)
                                : KitType::Away;
        gameInfo.SetHomeTeamId(playerTeam.teamId, true, playerTeam.kitType, playerTeam.kitId);
        gameInfo.SetAwayTeamId(opponentId, false, kit, 0);
    }
    menu.PlayPratciseClicked(match != nullptr);
}

}  // namespace Corvane::KeldarFootball
