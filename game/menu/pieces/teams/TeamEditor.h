#pragma once

#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/windows/ConfirmWindow.h"
#include "game/menu/pieces/RowList.h"
#include "game/menu/pieces/teams/QuickMatchPlayerModel.h"
#include "game/menu/pieces/teams/TeamCustomizationCaptain.h"
#include "game/menu/pieces/teams/TeamCustomizationCustomPlayer.h"

namespace Corvane::KeldarFootball {

class TeamCustomizationProgress;

/// Base class for team editors, in which the player can change the names, numbers and captain of a team's eleven.
/// Changes are saved immediately.
class TeamEditor : public RowList, public IConfirmWindowClient {
public:
    static void Describe(Type<TeamEditor>& type);

    void SetTeam(const TeamDefinition& newTeam);

    /// Asks the player whether to reset the team to its defaults.
    void ShowConfirmWindow();
    void DialogConfirm(ConfirmWindowContext) override { RestoreAll(); }

    void OnCreate() override;

protected:
    static TeamCustomizationProgress& Progress();
    void SaveProgress();
    const TeamDefinition& Team() const { return *team; }
    int CurrentCaptainId() const { return captainId; }
    size_t CaptainRowIndex() const;

    // Hooks for editors that can also rename the team.
    virtual void OnTeamChanged() {}                       ///< called when another team is opened
    virtual bool IsTeamRenamed() const { return false; }  ///< true if the team itself was renamed
    virtual void RestoreTeamNames() {}                    ///< restores the team's own names
    // Overridden by editors that react to changes.
    virtual void OnPlayerSaved(const TeamCustomizationCustomPlayer& /*row*/) {}
    virtual void OnCaptainSaved() {}
    /// Called when the team is opened and after each change, provided that all eleven footballers have been edited.
    virtual void OnAllPlayersEdited() {}

    QuickMatchPlayerModel& PlayerModel() const { return *model; }
    /// Shows the footballer in this row as a 3D model.
    void ShowPlayerOfRow(size_t rowIndex) { UpdatePlayerModel(*playerRows[rowIndex]); }

    /// Checks whether the team still differs from its defaults. If not, deletes the saved changes.
    void UpdateEditedState();
    void SetPlayersEditable(bool value);
    void SetRestoreAllowed(bool value);  ///< only matters if there are changes to undo

private:
    void UpdateRestoreButton();
    void CreateRows();
    void OnPlayerClicked(TeamCustomizationCustomPlayer& row);
    void SaveCustomizedPlayer(TeamCustomizationCustomPlayer& row);
    void SaveCustomizedCaptain(int rowIndex);
    void UpdatePlayerModel(TeamCustomizationCustomPlayer& row);
    void CaptainSetState(bool active, int captainRowIndex);
    void SetCaptain(int playerId);
    void RestoreAll();

    Ref<TeamCustomizationCaptain> captain;
    Ref<Group> restoreButton;
    Ref<QuickMatchPlayerModel> model;

    const TeamDefinition* team = nullptr;
    std::vector<Ref<TeamCustomizationCustomPlayer>> playerRows;
    Ref<TeamCustomizationCustomPlayer> modelRow;  // the footballer shown as a 3D model
    int captainId = 0, defaultCaptainId = 0;
    bool isEdited = false, isRestoreAllowed = true;
};

}  // namespace Corvane::KeldarFootball
