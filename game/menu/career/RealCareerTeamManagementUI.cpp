#include "game/menu/career/RealCareerTeamManagementUI.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/modes/TeamCustomizationProgress.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<RealCareerTeamManagementUI> kRealCareerTeamManagementUI;

/// The fields that the player can edit during a tutorial step. Steps that aren't listed below don't allow any edits.
struct AllowedEdits {
    int step;
    bool players, name, abbreviation, restore;
};
constexpr AllowedEdits kAllowedEdits[] = {
    {0, true, true, true, true},  // no tutorial
    {4, false, true, false, false}, {5, false, false, true, false},
    {6, true, false, false, false}, {7, true, true, true, false},
};
constexpr int kLastGuidedStep = 6;  // the last step in which a change continues the tutorial

}  // namespace

void RealCareerTeamManagementUI::Describe(Type<RealCareerTeamManagementUI>& type) {
    type.Base<TeamEditor>();
    type.Fields<&RealCareerTeamManagementUI::header>();
    type.Field("team", &RealCareerTeamManagementUI::customTeam);
}

void RealCareerTeamManagementUI::OnCreate() {
    TeamEditor::OnCreate();
    customTeam->NameEdited.Subscribe<&RealCareerTeamManagementUI::SaveCustomizedTeamName>(this);
}

void RealCareerTeamManagementUI::Setup(const TeamDefinition& club, ClubEditorTutorial* newTutorial) {
    tutorial = newTutorial;
    SetTeam(club);
    SetAllowedEdits(TutorialStepNumber());
}

void RealCareerTeamManagementUI::OnTeamChanged() {
    header->Setup(Team());
    const TeamCustomizationTeam* record = Progress().GetTeamById(Team().id);
    customTeam->Setup(Team(), record ? RealCareerTeamManagementTeam::Names{record->teamName, record->teamAbbreviation}
                                     : RealCareerTeamManagementTeam::Names());
}

void RealCareerTeamManagementUI::RestoreTeamNames() {
    customTeam->RestoreDefault();
    header->UpdateTexts();
    ShowDefaultPlayer();
}

void RealCareerTeamManagementUI::SaveCustomizedTeamName() {
    SaveTransaction transaction;
    Progress().SetTeam(Team().id, CurrentCaptainId(), customTeam->CustomNames().name,
                       customTeam->CustomNames().abbreviation);
    Progress().SaveProgress();
    header->UpdateTexts();
    UpdateEditedState();
    AdvanceTutorial();
}

// ---- Footballer model ----

void RealCareerTeamManagementUI::ShowPlayerModel() {
    constexpr bool kOffersKits = false;
    PlayerModel().Show(kOffersKits);
    PlayerModel().TeamChanged(Team());
    ShowDefaultPlayer();
}

void RealCareerTeamManagementUI::SetPlayerModel(bool homeKit, bool isGoalkeeper, bool canChangeKit) {
    if (isGoalkeeper) {
        ShowPlayerOfRow(0);
    } else {
        PlayerModel().SetCurrentKit(homeKit ? KitType::Home : KitType::Away);
        ShowDefaultPlayer();
    }
    PlayerModel().SetSwitchKitButton(canChangeKit);
}

/// Shows the captain as a 3D model. If the captain is the goalkeeper, shows the last footballer of the line-up instead,
/// because the goalkeeper has his own kit.
void RealCareerTeamManagementUI::ShowDefaultPlayer() {
    const size_t captainRow = CaptainRowIndex();
    ShowPlayerOfRow(captainRow > 0 ? captainRow : PlayerDatabase::kPlayersPerTeam - 1);
}

// ---- Tutorial ----

void RealCareerTeamManagementUI::AdvanceTutorial() {
    const int step = TutorialStepNumber();
    if (step > 0 && step <= kLastGuidedStep) tutorial->NextTutorial();
}

void RealCareerTeamManagementUI::Update() {
    TeamEditor::Update();
    if (TutorialStepNumber() != appliedTutorialStep) SetAllowedEdits(TutorialStepNumber());
}

void RealCareerTeamManagementUI::SetAllowedEdits(int tutorialStep) {
    appliedTutorialStep = tutorialStep;
    const auto* found = std::ranges::find(kAllowedEdits, tutorialStep, &AllowedEdits::step);
    const AllowedEdits allowed = found == std::end(kAllowedEdits) ? AllowedEdits{} : *found;
    SetPlayersEditable(allowed.players);
    customTeam->SetInteractable(allowed.name, allowed.abbreviation);
    SetRestoreAllowed(allowed.restore);
}

}  // namespace Corvane::KeldarFootball
