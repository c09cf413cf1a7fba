#pragma once

#include "game/menu/career/RealCareerTeamManagementTeam.h"
#include "game/menu/pieces/teams/TeamEditor.h"
#include "game/menu/pieces/teams/TeamRoster.h"

namespace Corvane::KeldarFootball {

/// Interface through which the club editor accesses the career's tutorial.
class ClubEditorTutorial {
public:
    virtual ~ClubEditorTutorial() = default;
    /// The current step of the tutorial, or 0 if it isn't running.
    virtual int CurrentStepNumber() const { return 0; }
    virtual void NextTutorial() {}
};

/// The editor for the player's own club, with its names, footballers and captain. During the tutorial, the player can
/// only edit the fields that belong to the current step. An edit advances the tutorial.
class RealCareerTeamManagementUI : public TeamEditor {
public:
    static void Describe(Type<RealCareerTeamManagementUI>& type);

    void Setup(const TeamDefinition& club, ClubEditorTutorial* newTutorial = nullptr);
    // Shows one of the footballers as a 3D model. Call this when the page with the editor opens.
    void ShowPlayerModel();
    void HidePlayerModel() { PlayerModel().Hide(); }
    /// Selects the kit of the 3D model. Only used by tests.
    void SetPlayerModel(bool homeKit, bool isGoalkeeper, bool canChangeKit);

    void OnCreate() override;
    void Update() override;

private:
    void OnTeamChanged() override;
    bool IsTeamRenamed() const override { return !customTeam->IsDefault(); }
    void RestoreTeamNames() override;
    void OnPlayerSaved(const TeamCustomizationCustomPlayer&) override { AdvanceTutorial(); }
    void OnCaptainSaved() override { AdvanceTutorial(); }

    void SaveCustomizedTeamName();
    int TutorialStepNumber() const { return tutorial ? tutorial->CurrentStepNumber() : 0; }
    void ShowDefaultPlayer();
    void AdvanceTutorial();
    void SetAllowedEdits(int tutorialStep);

    Ref<QuickMatchSelectedTeam> header;
    Ref<RealCareerTeamManagementTeam> customTeam;
    Ref<ClubEditorTutorial> tutorial;
    int appliedTutorialStep = 0;
};

}  // namespace Corvane::KeldarFootball
