#pragma once

#include "game/foundation/widgets/TeamStat.h"
#include "game/legacy/menu/SelectTeamScrollRect.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/teams/TeamRoster.h"

namespace Corvane::KeldarFootball {

/// The "legacy/select-team" screen: a scrollable strip of teams, with the selected team and its ratings above it. Shows
/// all teams of a cup, but only European teams in other modes.
class SelectTeamWindow final : public MenuScreen {
public:
    static void Describe(Type<SelectTeamWindow>& type);

    void SetupMode() override;
    void Show() override;
    void UpdateTexts() override;

    /// Passes the selected team to the mode, along with its home kit.
    void AcceptClicked();
    void BackClicked() override;

private:
    void SetupTeams();
    void ShowTeam(int index);

    Ref<SelectTeamScrollRect> scrollRect;
    Ref<QuickMatchSelectedTeam> selectedTeam;
    Ref<TeamStatsUI> stats;
    std::vector<const TeamDefinition*> teams;
};

class SelectTeamMenu final : public MenuEntry {
public:
    SelectTeamMenu();
    static SelectTeamMenu& Entry();

    /// Sets the mode for which a team is selected. If it is nullptr, the player selects a nation for the tournament.
    void SetRequestingMode(MenuMode* requestingMode);
    bool HasRequestingMode() const { return mode; }
    MenuMode& Mode() const;

private:
    MenuMode* mode = nullptr;
};

}  // namespace Corvane::KeldarFootball
