#include "game/modes/SeasonTable.h"

#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "game/catalogue/AutoPlay.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

void SeasonProgressTeam::Describe(Type<SeasonProgressTeam>& type) {
    type.Fields<&SeasonProgressTeam::clubId, &SeasonProgressTeam::numWins, &SeasonProgressTeam::numLoses,
                &SeasonProgressTeam::numDraws, &SeasonProgressTeam::goalsForward, &SeasonProgressTeam::goalsAgainst>();
}

void SeasonProgressTeam::ApplyGame(const SeasonScheduleGame& game) {
    if (!game.HasTeam(clubId)) return;
    const bool isHome = clubId == game.homeTeamId;
    const int scored = isHome ? game.homeScore : game.awayScore, conceded = isHome ? game.awayScore : game.homeScore;
    ++(scored > conceded ? numWins : scored < conceded ? numLoses : numDraws);
    goalsForward += scored;
    goalsAgainst += conceded;
}

bool SeasonProgressTeam::MatchesResults(std::span<const SeasonScheduleGame> games) const {
    SeasonProgressTeam sum;
    sum.clubId = clubId;
    for (const SeasonScheduleGame& game : games) {
        if (!game.HasTeam(clubId)) return false;
        if (game.wasPlayed) sum.ApplyGame(game);
    }
    const auto results = [](const SeasonProgressTeam& row) {
        return std::tuple(row.numWins, row.numDraws, row.numLoses, row.goalsForward, row.goalsAgainst);
    };
    return results(*this) == results(sum);
}

bool SeasonProgressComparer::operator()(const SeasonProgressTeam& a, const SeasonProgressTeam& b) const {
    if (a.clubId == 0 || b.clubId == 0) return a.clubId != 0 && b.clubId == 0;
    const auto sortKey = [](const SeasonProgressTeam& row) {
        return std::tuple(row.NumPoints(), row.NumMatches(), row.GoalDiff(), row.goalsForward);
    };
    if (sortKey(a) != sortKey(b)) return sortKey(a) > sortKey(b);
    if (a.NumMatches() > 0) return false;
    const auto& teams = Database::Get<TeamDatabase>();
    const TeamDefinition *teamA = teams.GetTeamById(a.clubId), *teamB = teams.GetTeamById(b.clubId);
    return teamA && teamB && CompareTexts(teamA->Name(), teamB->Name(), Loc::CurrentLanguageLabel()) < 0;
}

// ---- Table ----

void SortTable(SeasonTable& table) { std::ranges::stable_sort(table, SeasonProgressComparer()); }

const SeasonProgressTeam* FindRow(const SeasonTable& table, int clubId) {
    const auto found = std::ranges::find(table, clubId, &SeasonProgressTeam::clubId);
    return found == table.end() ? nullptr : &*found;
}
SeasonProgressTeam* FindRow(SeasonTable& table, int clubId) {
    return const_cast<SeasonProgressTeam*>(FindRow(std::as_const(table), clubId));
}

int PositionInTable(const SeasonTable& table, int clubId) {
    const SeasonProgressTeam* row = FindRow(table, clubId);
    return row ? int(row - table.data()) + 1 : 0;
}

bool ApplyGameResult(SeasonTable& table, const SeasonScheduleGame& game) {
    SeasonProgressTeam *home = FindRow(table, game.homeTeamId), *away = FindRow(table, game.awayTeamId);
    if (!home || !away) return false;
    home->ApplyGame(game);
    away->ApplyGame(game);
    return true;
}

bool AutoPlayGame(SeasonTable& table, SeasonScheduleGame& game) {
    int home = 0, away = 0;
    Utils::AutoPlayGame(game.homeTeamId, game.awayTeamId, home, away);
    game.SetScore(home, away);
    return ApplyGameResult(table, game);
}

std::string PlaceToFullText(int position, std::string_view prefixKey, std::string_view suffixKey) {
    const std::string prefix = Loc::Get(prefixKey), suffix = Loc::Get(suffixKey, "");
    return suffix.empty() ? Format("{0} {1}", prefix, position) : Format("{0} {1}. {2}", prefix, position, suffix);
}

std::string GroupNumToFullName(int group) {
    return Format("{0} {1}", Loc::Get("tournament_group"), std::string(1, char('A' + group - 1)));
}

}  // namespace Corvane::KeldarFootball
