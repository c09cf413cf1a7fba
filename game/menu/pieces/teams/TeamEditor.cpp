#include "game/menu/pieces/teams/TeamEditor.h"

#include "game/catalogue/PlayerDatabase.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/widgets/RenderedImages.h"
#include "game/menu/app/MainMenu.h"
#include "game/modes/ProgressEvents.h"
#include "game/modes/TeamCustomizationProgress.h"

namespace Corvane::KeldarFootball {

void TeamEditor::Describe(Type<TeamEditor>& type) {
    type.Base<RowList>();
    type.Fields<&TeamEditor::captain>();
    type.Field("restore", &TeamEditor::restoreButton);
    type.Fields<&TeamEditor::model>();
    type.Action("ShowConfirmWindow", &TeamEditor::ShowConfirmWindow);
}

TeamCustomizationProgress& TeamEditor::Progress() { return TeamCustomizationProgress::Instance(); }

void TeamEditor::SaveProgress() {
    Progress().SaveProgress();
    RenderedImages::ClearCache(GetWorld());  // cached images may show the edited footballer
}

void TeamEditor::OnCreate() {
    captain->Setup(PlayerDatabase::kPlayersPerTeam);
    captain->Dragged.Subscribe(this, [this](int row) { CaptainSetState(true, row); });
    captain->Dropped.Subscribe<&TeamEditor::SaveCustomizedCaptain>(this);
}

// ---- Team ----

void TeamEditor::SetTeam(const TeamDefinition& newTeam) {
    team = &newTeam;
    const auto& players = Database::Get<PlayerDatabase>();
    const auto squad = players.GetPlayersByTeamId(team->id);
    if (playerRows.empty()) CreateRows();
    for (size_t i = 0; i < squad.size() && i < playerRows.size(); ++i) playerRows[i]->Setup(*squad[i], int(i));
    const TeamPlayerDefinition* defaultCaptain = players.GetDefaultTeamCaptain(team->id);
    defaultCaptainId = defaultCaptain ? defaultCaptain->playerId : 0;
    modelRow = playerRows.back();
    SetCaptain(TeamDisplay::CaptainIdOf(*team));
    ShowRows(playerRows.size(), 0);
    ScrollIntoView(playerRows[CaptainRowIndex()]->GetObject());
    OnTeamChanged();
    UpdateEditedState();
}

void TeamEditor::CreateRows() {
    for (size_t index = 0; index < size_t(PlayerDatabase::kPlayersPerTeam); ++index) {
        auto& row = *GetOrCreateRow(index).Get<TeamCustomizationCustomPlayer>();
        row.Edited.Subscribe<&TeamEditor::SaveCustomizedPlayer>(this);
        row.Clicked.Subscribe<&TeamEditor::OnPlayerClicked>(this);
        playerRows.push_back(&row);
    }
    captain->GetObject().SetSiblingIndex(PlayerDatabase::kPlayersPerTeam);  // in front of the rows
}

void TeamEditor::UpdateEditedState() {
    const auto differs = [](const auto& each) { return !each->IsDefault(); };
    const auto count = std::ranges::count_if(playerRows, differs);
    if (count == PlayerDatabase::kPlayersPerTeam) OnAllPlayersEdited();
    isEdited = count > 0 || captainId != defaultCaptainId || IsTeamRenamed();
    if (!isEdited && Progress().IsTeamEdited(team->id)) {
        Progress().RemoveTeam(team->id);
        SaveProgress();
    }
    UpdateRestoreButton();
}

// ---- Footballers ----

void TeamEditor::SaveCustomizedPlayer(TeamCustomizationCustomPlayer& row) {
    SaveTransaction transaction;
    if (!Progress().SetPlayer(row.Player(), row.EnteredNameAndNumber())) return;
    SaveProgress();
    if (!row.IsDefault()) ProgressEvents::UpdateQuest(Core::QuestEditPlayers, team->id);
    OnPlayerSaved(row);
    UpdateEditedState();
    UpdatePlayerModel(row);
}

void TeamEditor::OnPlayerClicked(TeamCustomizationCustomPlayer& row) {
    ScrollIntoView(row.GetObject());
    UpdatePlayerModel(row);
}

void TeamEditor::UpdatePlayerModel(TeamCustomizationCustomPlayer& row) {
    modelRow = &row;
    model->ChangeMesh(row.Player(), row.Player().playerId == captainId);
}

// ---- Captain ----

size_t TeamEditor::CaptainRowIndex() const {
    const auto isCaptain = [this](const auto& each) { return each->Player().playerId == captainId; };
    const auto found = std::ranges::find_if(playerRows, isCaptain);
    return found == playerRows.end() ? 0 : size_t(found - playerRows.begin());
}

void TeamEditor::SetCaptain(int playerId) {
    captainId = playerId;
    captain->SetCurrentCaptain(int(CaptainRowIndex()));
    CaptainSetState(false, int(CaptainRowIndex()));
}

void TeamEditor::CaptainSetState(bool active, int captainRowIndex) {
    for (size_t i = 0; i < playerRows.size(); ++i) playerRows[i]->InputFieldsState(active, int(i) == captainRowIndex);
}

void TeamEditor::SaveCustomizedCaptain(int rowIndex) {
    CaptainSetState(false, rowIndex);
    TeamCustomizationCustomPlayer& newCaptain = *playerRows[size_t(rowIndex)];
    if (newCaptain.Player().playerId == captainId) return;
    SaveTransaction transaction;
    captainId = newCaptain.Player().playerId;
    Progress().SetCaptain(team->id, captainId);
    SaveProgress();
    OnCaptainSaved();
    UpdateEditedState();
    UpdatePlayerModel(newCaptain);
}

// ---- Restoring the defaults ----

void TeamEditor::ShowConfirmWindow() {
    AudioManager::PlayClickSound();
    MainMenu::Instance()->ShowConfirmDialog(*this, ConfirmWindowContext::Customization);
}

void TeamEditor::RestoreAll() {
    SaveTransaction transaction;
    for (const auto& each : playerRows) {
        each->RestoreDefault();
        Progress().SetPlayer(each->Player(), each->EnteredNameAndNumber());
    }
    SetCaptain(defaultCaptainId);
    UpdatePlayerModel(*modelRow);
    Progress().RemoveTeam(team->id);
    RestoreTeamNames();
    SaveProgress();
    UpdateEditedState();
}

// ---- Enabling and disabling ----

void TeamEditor::SetPlayersEditable(bool value) {
    captain->SetDraggable(value);
    for (const auto& each : playerRows) each->SetInteractable(value);
}

void TeamEditor::SetRestoreAllowed(bool value) {
    isRestoreAllowed = value;
    UpdateRestoreButton();
}

void TeamEditor::UpdateRestoreButton() {
    constexpr float kDisabledAlpha = 0.35f;
    restoreButton->isInteractable = isEdited && isRestoreAllowed;
    restoreButton->alpha = restoreButton->isInteractable ? 1 : kDisabledAlpha;
}

}  // namespace Corvane::KeldarFootball
