#pragma once

#include "game/elders/menu/SelectTeamScrollRect.h"
#include "game/foundation/widgets/TeamStat.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/pieces/teams/TeamRoster.h"

namespace Corvane::KeldarFootball {

/// "elders/select-team": the teams that a mode offers in a strip, and above it the one in the middle with its ratings.
class SelectTeamWindow final : public MenuScreen {
public:
    static void Describe(Type<SelectTeamWindow>& type);

    void SetupMode() override;
    void Show() override;
    void UpdateTexts() override;

    /// Hands the team to the mode, in its home kit.
    void AcceptClicked();
    void BackClicked() override;

private:
    void SetupTeams();
    void ShowTeam(int place);

    Ref<SelectTeamScrollRect> scrollRect;
    Ref<QuickMatchSelectedTeam> selectedTeam;
    Ref<TeamStatsUI> stats;
    std::vector<const TeamDefinition*> teams;
};

class SelectTeamMenu final : public MenuEntry {
public:
    SelectTeamMenu();
    static SelectTeamMenu& Entry();

    /// The mode that asks for a team. Null: none does, and the player takes a nation to the tournament.
    void ChooseFor(MenuMode* asking);
    bool IsAsked() const { return mode; }
    MenuMode& Mode() const;

private:
    MenuMode* mode = nullptr;
};

}  // namespace Corvane::KeldarFootball
