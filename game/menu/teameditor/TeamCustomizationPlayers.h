#pragma once

#include "game/menu/pieces/teams/TeamEditor.h"

namespace Corvane::KeldarFootball {

/// Edits the footballers of any team, and counts edited teams for the achievements.
class TeamCustomizationPlayers : public TeamEditor {
public:
    static void Describe(Type<TeamCustomizationPlayers>& type) { type.Base<TeamEditor>(); }

private:
    void OnPlayerSaved(const TeamCustomizationCustomPlayer& row) override;
    void OnCaptainSaved() override;
    void OnAllPlayersEdited() override;
    void CountForAchievements();
    int lastEditedTeamId = -1;
};

}  // namespace Corvane::KeldarFootball
