#pragma once

#include "game/foundation/windows/Bublinka.h"
#include "game/menu/app/MenuScreen.h"
#include "game/menu/pieces/teams/TeamList.h"
#include "game/menu/pieces/teams/TeamRoster.h"
#include "game/menu/teameditor/TeamCustomizationPlayers.h"

namespace Corvane::KeldarFootball {

/// The team editor. Each team has to be unlocked once, for coins or by watching a video ad, before the player can edit
/// it.
class TeamCustomization : public MenuScreen {
public:
    static void Describe(Type<TeamCustomization>& type);

    /// Called when the screen opens. Selects the team stored in PreviousContext, if any. If `isReturningFromShop` is
    /// true, an open editor stays open.
    void Setup(bool isReturningFromShop);
    void SwitchType(bool showNations);
    /// Called by the Edit button. Opens the editor, after unlocking the team for coins if necessary.
    void AcceptClicked();
    /// Called by the button next to the price. Unlocks the team in exchange for watching a video ad.
    void VideoClicked();

    void Show() override;
    void Hide() override;
    void Update() override;
    void SetupMode() override;
    void UpdateTexts() override;
    bool CloseTopLayer() override;
    void GoToShop() override;

private:
    void SetEditing(bool isEditing);
    void OnTeamSelected(const TeamDefinition& team);
    void EditTeam();
    Routine UnlockTeamByWatchingVideo();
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
    float modelSlideProgress = 0;  // 0 to 1; 1 if the footballer has moved aside for the rows
};

}  // namespace Corvane::KeldarFootball
