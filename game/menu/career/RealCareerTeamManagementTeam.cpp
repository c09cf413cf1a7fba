#include "game/menu/career/RealCareerTeamManagementTeam.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<RealCareerTeamManagementTeam> kRealCareerTeamManagementTeam;
}

void RealCareerTeamManagementTeam::Describe(Type<RealCareerTeamManagementTeam>& type) {
    type.Field("name", &RealCareerTeamManagementTeam::teamNameField);
    type.Field("abbreviation", &RealCareerTeamManagementTeam::abbreviationField);
}

void RealCareerTeamManagementTeam::OnCreate() {
    NameRule::ClubName.ApplyTo(*teamNameField);
    NameRule::Abbreviation.ApplyTo(*abbreviationField);
    teamNameField->editingEnded.Subscribe<&RealCareerTeamManagementTeam::TeamNameCheck>(this);
    abbreviationField->editingEnded.Subscribe<&RealCareerTeamManagementTeam::AbbreviationCheck>(this);
}

void RealCareerTeamManagementTeam::Setup(const TeamDefinition& shown, const Names& savedNames) {
    club = &shown;
    customNames = savedNames;
    ShowNames();
}

void RealCareerTeamManagementTeam::ShowNames() {
    teamNameField->SetContent(customNames.name.empty() ? club->Name() : customNames.name);
    abbreviationField->SetContent(customNames.abbreviation.empty() ? club->shortestName : customNames.abbreviation);
}

void RealCareerTeamManagementTeam::TeamNameCheck(const std::string& typedName) {
    ApplyName(customNames.name, club->Name(), NameRule::ClubName, typedName);
}

/// Applies an abbreviation that the player has entered. If it is shorter than three letters, the old one is kept.
void RealCareerTeamManagementTeam::AbbreviationCheck(const std::string& typedAbbreviation) {
    const bool isWhole = typedAbbreviation.size() == size_t(NameRule::Abbreviation.maxLength);
    ApplyName(customNames.abbreviation, club->shortestName, NameRule::Abbreviation, isWhole ? typedAbbreviation : "");
}

void RealCareerTeamManagementTeam::ApplyName(std::string& customName, const std::string& defaultName,
                                             const NameRule& rule, const std::string& typedName) {
    const std::string cleaned = rule.Sanitize(typedName);
    const bool hasChanged =
        !cleaned.empty() && !NameRule::IsSame(typedName, customName.empty() ? defaultName : customName);
    if (hasChanged) customName = NameRule::IsSame(cleaned, defaultName) ? "" : cleaned;
    ShowNames();
    if (hasChanged) NameEdited.Raise();
}

void RealCareerTeamManagementTeam::SetInteractable(bool isNameEditable, bool isAbbreviationEditable) {
    teamNameField->SetInteractable(isNameEditable);
    abbreviationField->SetInteractable(isAbbreviationEditable);
}

}  // namespace Corvane::KeldarFootball
