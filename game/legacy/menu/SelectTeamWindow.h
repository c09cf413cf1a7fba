#pragma once

#include "game/foundation/widgets/TeamStat.h"
#include "game/legacy/menu/SelectTeamScrollRect.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/teams/TeamRoster.h"

namespace Corvane::KeldarFootball {

/// The "legacy/select-team" screen: a scrollable strip of teams, with the selected team and its ratings above it. For
/// cups, it shows all participants. For other modes, it only shows European teams.
class SelectTeamWindow final : public MenuScreen {
public:
    static void Describe(Type<SelectTeamWindow>& type);

    void SetupMode() override;
    void Show() override;
    void UpdateTexts() override;

    /// Passes the selected team and its home kit to the game mode.
    void AcceptClicked();
    void BackClicked() override;

private:
    void SetupTeams();
    void ShowTeam(int teamIndex);

    Ref<SelectTeamScrollRect> scrollRect;
    Ref<QuickMatchSelectedTeam> selectedTeam;
    Ref<TeamStatsUI> stats;
    std::vector<const TeamDefinition*> teams;
};

class SelectTeamMenu final : public MenuEntry {
public:
    SelectTeamMenu();
    static SelectTeamMenu& Entry();

    /// Sets the game mode for which the player selects a team. If it is nullptr, they select a nation for the
    /// tournament.
    void SetRequestingMode(MenuMode* requestingMode);
    bool HasRequestingMode() const { return mode; }
    MenuMode& Mode() const;

private:
    MenuMode* mode = nullptr;
};

}  // namespace Corvane::KeldarFootball
