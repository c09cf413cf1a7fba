#include "game/menu/pieces/TrainingStart.h"

#include "game/catalogue/TeamDatabase.h"
#include "game/modes/Wardrobe.h"

namespace Corvane::KeldarFootball {

int OpponentOf(const PratciseMatchDefinition& match, int club) {
    return match.awayTeam == club ? match.awayTeamAlt : match.awayTeam;
}

void StartTraining(MainMenu& menu, int level, const PratciseMatchDefinition* match) {
    GameInfo& next = GameInfo::Instance();
    next.ResetGame();
    next.SetPratciseGame(level);
    if (match) {
        const auto& teams = Database::Get<TeamDatabase>();
        TeamChoice mine = FindMode(GameType::Pratcise)->CurrentKit();
        if (mine.id == 0) mine = {.id = match->homeTeam};
        const int others = OpponentOf(*match, mine.id);
        const TeamDefinition *club = teams.GetTeamById(mine.id), *opponent = teams.GetTeamById(others);
        const KitType kit =
            club && opponent ? KitAgainst(JerseyOf(*club, mine.kit, mine.kitId), *opponent) : KitType::Away;
        next.SetHomeTeamId(mine.id, true, mine.kit, mine.kitId);
        next.SetAwayTeamId(others, false, kit, 0);
    }
    menu.PlayPratciseClicked(match != nullptr);
}

}  // namespace Corvane::KeldarFootball
