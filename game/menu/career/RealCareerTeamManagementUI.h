#pragma once

#include "game/menu/career/RealCareerTeamManagementTeam.h"
#include "game/menu/pieces/teams/TeamEditor.h"
#include "game/menu/pieces/teams/TeamRoster.h"

namespace Corvane::KeldarFootball {

/// What the club editor needs from the career that contains it.
class ClubEditorHost {
public:
    virtual ~ClubEditorHost() = default;
    /// The current step of the tutorial, or 0 if none is running.
    virtual int TutorialStep() const { return 0; }
    virtual void NextTutorial() {}
};

/// The editor for the player's own club: its names, its footballers and their captain. During the tutorial, only the
/// subject of the current step can be changed, and a change continues with the next step.
class RealCareerTeamManagementUI : public TeamEditor {
public:
    static void Describe(Type<RealCareerTeamManagementUI>& type);

    void Setup(const TeamDefinition& club, ClubEditorHost* career = nullptr);
    // Called when the career shows or hides a page.
    void ShowPlayerModel();
    void HidePlayerModel() { Model().Hide(); }
    /// Shows a kit on the footballer's model, for the kits page.
    void SetPlayerModel(bool homeKit, bool isGoalkeeper, bool canChangeKit);

    void OnCreate() override;
    void Update() override;

private:
    void ShowTeam() override;
    bool HasOwnNames() const override { return !customTeam->IsDefault(); }
    void RestoreNames() override;
    void PlayerStored(const TeamCustomizationCustomPlayer&) override { Continue(); }
    void CaptainStored() override { Continue(); }

    void SaveCustomizedTeamName();
    int TutorialStep() const { return host ? host->TutorialStep() : 0; }
    void ShowDefaultPlayer();
    void Continue();
    void Allow(int tutorialStep);

    Ref<QuickMatchSelectedTeam> header;
    Ref<RealCareerTeamManagementTeam> customTeam;
    Ref<ClubEditorHost> host;
    int allowedStep = 0;
};

}  // namespace Corvane::KeldarFootball
