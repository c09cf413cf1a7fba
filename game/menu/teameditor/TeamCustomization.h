#pragma once

#include "game/foundation/windows/Bublinka.h"
#include "game/menu/app/MenuScreen.h"
#include "game/menu/pieces/teams/TeamList.h"
#include "game/menu/pieces/teams/TeamRoster.h"
#include "game/menu/teameditor/TeamCustomizationPlayers.h"

namespace Corvane::KeldarFootball {

/// The team editor. The player chooses a team, unlocks it once for coins or by watching a video, and edits it in a
/// separate view.
class TeamCustomization : public MenuScreen {
public:
    static void Describe(Type<TeamCustomization>& type);

    /// Shows the team stored in PreviousContext, or otherwise the last team. Called when the screen opens.
    /// `isReturning`: continues editing after a visit to the shop.
    void Setup(bool isReturning);
    void SwitchType(bool nations);
    /// Opens the editor. Unlocks the team for coins if necessary. Called by the Edit button below the line-up.
    void AcceptClicked();
    /// Unlocks the team in exchange for watching a video. Called by the button next to the price.
    void VideoClicked();

    void Show() override;
    void Hide() override;
    void Update() override;
    void SetupMode() override;
    void UpdateTexts() override;
    bool CloseTopLayer() override;
    void GoToShop() override;

private:
    void ShowView(bool isEditing);
    void TeamChosen(const TeamDefinition& team);
    void EditTeam();
    Routine EditTeamForVideo();
    void UnlockTeam();
    void SetupEditButton();

    Ref<Canvas> selectionView, editingView;
    Ref<TeamList> teams;
    Ref<TeamRoster> roster;
    std::vector<Ref<QuickMatchSelectedTeam>> headers;  // one for each view
    Ref<Panel> clubsButton, nationsButton;
    Ref<Object> editButtonText, editButtonCoinsObj, videoButton;
    Ref<Text> editButtonCoinsText;
    Ref<TeamCustomizationPlayers> players;
    Ref<QuickMatchPlayerModel> model;
    Ref<Bublinka> toast;
    float modelShift = 0;  // 0 to 1; 1 if the footballer has moved aside for the rows
};

}  // namespace Corvane::KeldarFootball
