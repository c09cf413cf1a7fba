#include "game/menu/pieces/FixtureList.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/menu/pieces/FormRow.h"
#include "game/modes/TeamSheet.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<FixtureList> kFixtureList;

void ShowTeam(const Object& line, std::string_view side, int id, Color color) {
    const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(id);
    if (!team) return;
    const Object& part = *line.FindDeep(side);
    Text& name = *part.FindDeep("Name")->Get<Text>();
    name.SetContent(TeamSheet::ShortNameOf(*team));
    name.color = color;
    part.FindDeep("Crest")->Get<Image>()->SetSprite("small/" + TeamSheet::BadgeOf(*team).Address());
}

MatchOutcome OutcomeFor(int club, const SeasonScheduleGame& game) {
    return game.homeTeamId == club ? OutcomeOf(game.homeScore, game.awayScore)
                                   : OutcomeOf(game.awayScore, game.homeScore);
}

}  // namespace

void FixtureList::Show(const std::vector<SeasonScheduleGame>& games, int mine) {
    std::vector<Fixture> fixtures;
    for (const SeasonScheduleGame& game : games) {
        Fixture& fixture = fixtures.emplace_back();
        fixture.game = &game;
        if (!game.wasPlayed) continue;
        fixture.score = Format("{0} - {1}", game.homeScore, game.awayScore);
        fixture.outcome = OutcomeFor(mine, game);
    }
    const SeasonScheduleGame* next = NextUnplayed(games);
    Show(fixtures, next ? size_t(next - games.data()) : games.size(), mine);
}

void FixtureList::Show(std::span<const Fixture> fixtures, size_t next, int mine) {
    for (size_t i = 0; i < fixtures.size(); ++i) {
        const auto& [game, score, outcome] = fixtures[i];
        const bool isNext = i == next;
        const Color own = PaletteColor("highlight"), other = isNext ? Color() : PaletteColor("quiet");
        Object& line = RowAt(i);
        ShowTeam(line, "Home", game->HomeTeamId(), game->HomeTeamId() == mine ? own : other);
        ShowTeam(line, "Away", game->AwayTeamId(), game->AwayTeamId() == mine ? own : other);
        line.Get<Panel>()->SetLook(isNext ? "row next" : i % 2 == 0 ? "row odd" : "row even");
        Object& result = *line.FindDeep("Result");
        result.SetActive(outcome != MatchOutcome::None);
        result.Get<Panel>()->SetLook(FormRow::LookOf(outcome));
        Text& text = *line.FindDeep("Score")->Get<Text>();
        text.SetContent(score.empty() ? "–" : score);
        text.color = score.empty() ? other : Color();
    }
    ShowRows(fixtures.size(), next);
}

}  // namespace Corvane::KeldarFootball
