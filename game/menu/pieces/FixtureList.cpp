#include "game/menu/pieces/FixtureList.h"

#include "engine/base/Format.h"
#include "game/catalogue/TeamDatabase.h"
#include "game/menu/pieces/RecentResultsRow.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<FixtureList> kFixtureList;

void ShowTeam(const Object& row, std::string_view side, int id, Color color) {
    const TeamDefinition* team = Database::Get<TeamDatabase>().GetTeamById(id);
    if (!team) return;
    const Object& teamObject = *row.FindDescendant(side);
    Text& name = *teamObject.FindDescendant("Name")->Get<Text>();
    name.SetContent(TeamDisplay::ShortNameOf(*team));
    name.color = color;
    teamObject.FindDescendant("Crest")->Get<Image>()->SetSprite("small/" + TeamDisplay::BadgeOf(*team).Address());
}

MatchOutcome OutcomeFor(int club, const SeasonScheduleGame& game) {
    return game.homeTeamId == club ? OutcomeOf(game.homeScore, game.awayScore)
                                   : OutcomeOf(game.awayScore, game.homeScore);
}

}  // namespace

void FixtureList::Describe(Type<FixtureList>& type) {
    type.Base<RowList>();
    type.Fields<&FixtureList::highlightsPlayerTeam>();
}

void FixtureList::Show(const std::vector<SeasonScheduleGame>& games, int playerTeamId) {
    std::vector<Fixture> fixtures;
    for (const SeasonScheduleGame& game : games) {
        Fixture& fixture = fixtures.emplace_back();
        fixture.game = &game;
        if (!game.wasPlayed) continue;
        fixture.score = Format("{0} - {1}", game.homeScore, game.awayScore);
        fixture.outcome = OutcomeFor(playerTeamId, game);
    }
    const SeasonScheduleGame* next = NextUnplayedGame(games);
    Show(fixtures, next ? size_t(next - games.data()) : games.size(), playerTeamId);
}

void FixtureList::Show(std::span<const Fixture> fixtures, size_t nextIndex, int playerTeamId) {
    for (size_t i = 0; i < fixtures.size(); ++i) {
        const auto& [game, score, outcome] = fixtures[i];
        const bool isNext = i == nextIndex;
        const Color otherColor = isNext ? Color() : PaletteColor("quiet");
        const Color ownColor = highlightsPlayerTeam ? PaletteColor("cyan") : otherColor;
        Object& row = GetOrCreateRow(i);
        ShowTeam(row, "Home", game->HomeTeamId(), game->HomeTeamId() == playerTeamId ? ownColor : otherColor);
        ShowTeam(row, "Away", game->AwayTeamId(), game->AwayTeamId() == playerTeamId ? ownColor : otherColor);
        row.Get<Panel>()->SetStyleName(isNext ? "row next" : i % 2 == 0 ? "row odd" : "row even");
        Object& result = *row.FindDescendant("Result");
        result.SetActive(outcome != MatchOutcome::None);
        result.Get<Panel>()->SetStyleName(RecentResultsRow::PanelStyleOf(outcome));
        Text& text = *row.FindDescendant("Score")->Get<Text>();
        text.SetContent(score.empty() ? "–" : score);
        text.color = score.empty() ? otherColor : Color();
    }
    ShowRows(fixtures.size(), nextIndex);
}

}  // namespace Corvane::KeldarFootball
