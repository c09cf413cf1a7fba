/*
 * Lets the player pick one team for a game mode and hands the choice back to that mode. The menu
 * entry holds the requesting mode, and the screen asks it for the teams to list, then reports
 * acceptance or cancellation to it. The strip and the team list share the same order, so a strip
 * index is also an index into the list.
 */
#include "game/legacy/menu/SelectTeamWindow.h"

#include "game/menu/pieces/teams/TeamList.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<SelectTeamWindow> kSelectTeamWindow;
const Registration<MenuEntry, SelectTeamMenu> kSelectTeamMenu;
}  // namespace

void SelectTeamWindow::Describe(Type<SelectTeamWindow>& type) {
    type.Base<MenuScreen>();
    type.Field("strip", &SelectTeamWindow::scrollRect);
    type.Field("team", &SelectTeamWindow::selectedTeam);
    type.Field("ratings", &SelectTeamWindow::stats);
    type.Action("AcceptClicked", &SelectTeamWindow::AcceptClicked);
}

void SelectTeamWindow::SetupMode() { scrollRect->CellCentered.Subscribe<&SelectTeamWindow::ShowTeam>(this); }

void SelectTeamWindow::Show() {
    // Rebuilt each time the screen opens, because the requesting mode may have changed since.
    SetupTeams();
    MenuScreen::Show();
}

/// Sorts the nations by their names in the new language, and keeps the same team selected. Called after a language
/// change.
void SelectTeamWindow::UpdateTexts() {
    if (teams.empty()) return;
    // Remembers the team rather than its index, since SetupTeams replaces the list and the new
    // order may differ.
    const TeamDefinition* chosen = teams[size_t(scrollRect->SelectedIndex())];
    SetupTeams();
    scrollRect->SelectCellByIndex(int(std::ranges::find(teams, chosen) - teams.begin()), false, 0);
}

void SelectTeamWindow::SetupTeams() {
    const MenuMode& mode = SelectTeamMenu::Entry().Mode();
    // A mode with a cup takes its teams from the cup, and its team type is then not used for the
    // list.
    teams = mode.cup ? SelectableTeams(*mode.cup) : SelectableTeams(mode.teamType, TeamTypeFlag::Europe);
    std::vector<ScrollViewCellData> cells;
    for (const TeamDefinition* team : teams) {
        cells.push_back({.id = team->id, .title = team->ShortName(), .sprite = TeamDisplay::BadgeOf(*team)});
    }
    scrollRect->UpdateData(std::move(cells), 0);
}

void SelectTeamWindow::ShowTeam(int teamIndex) {
    const TeamDefinition& team = *teams[size_t(teamIndex)];
    selectedTeam->Setup(team);
    stats->SetStats(team.stats.attack, team.stats.midfield, team.stats.defense);
}

void SelectTeamWindow::AcceptClicked() {
    // Without teams there is no valid selected index to look up.
    if (teams.empty()) return;
    AudioManager::PlayClickSound();
    SelectTeamMenu::Entry().Mode().OnTeamChosen(teams[size_t(scrollRect->SelectedIndex())]->id, KitType::Home, 0);
}

void SelectTeamWindow::BackClicked() {
    const SelectTeamMenu& entry = SelectTeamMenu::Entry();
    // Only a requesting mode is told about the cancellation. Without one, the default back
    // behaviour applies, although Mode() would still return the tournament.
    entry.HasRequestingMode() ? entry.Mode().OnTeamSelectionCancelled(KitType::Home, 0) : MenuScreen::BackClicked();
}

// ---- Menu entry ----

SelectTeamMenu::SelectTeamMenu() {
    name = "legacy/select-team", titleKey = "tournament_choose", context = MenuContext::GameMode;
}

SelectTeamMenu& SelectTeamMenu::Entry() { return static_cast<SelectTeamMenu&>(*FindEntry("legacy/select-team")); }

// Falls back to the tournament, so callers get a mode even when none has been set.
MenuMode& SelectTeamMenu::Mode() const { return mode ? *mode : *FindMode(GameType::Tournament); }

void SelectTeamMenu::SetRequestingMode(MenuMode* requestingMode) {
    // Keeps a plain pointer without owning it, so the mode must outlive its use here. It is set
    // before the title is chosen because Mode() reads it. With nullptr, the tournament's team type
    // decides.
    mode = requestingMode;
    titleKey = Mode().teamType == TeamType::Club ? "season_choose" : "tournament_choose";
}

}  // namespace Corvane::KeldarFootball
