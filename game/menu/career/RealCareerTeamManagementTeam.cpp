#include "game/menu/career/RealCareerTeamManagementTeam.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<RealCareerTeamManagementTeam> kRealCareerTeamManagementTeam;
}

void RealCareerTeamManagementTeam::Describe(Type<RealCareerTeamManagementTeam>& type) {
    type.Field("name", &RealCareerTeamManagementTeam::teamNameField);
    type.Field("abbreviation", &RealCareerTeamManagementTeam::abbreviationField);
}

void RealCareerTeamManagementTeam::OnCreate() {
    NameRule::Club.SetUp(*teamNameField);
    NameRule::Abbreviation.SetUp(*abbreviationField);
    teamNameField->ended.Subscribe<&RealCareerTeamManagementTeam::TeamNameCheck>(this);
    abbreviationField->ended.Subscribe<&RealCareerTeamManagementTeam::AbbreviationCheck>(this);
}

void RealCareerTeamManagementTeam::Setup(const TeamDefinition& shown, const Names& known) {
    club = &shown;
    own = known;
    ShowNames();
}

void RealCareerTeamManagementTeam::ShowNames() {
    teamNameField->SetContent(own.name.empty() ? club->Name() : own.name);
    abbreviationField->SetContent(own.abbreviation.empty() ? club->shortestName : own.abbreviation);
}

void RealCareerTeamManagementTeam::TeamNameCheck(const std::string& typed) {
    Take(own.name, club->Name(), NameRule::Club, typed);
}

/// Requires three letters; otherwise the old abbreviation stays.
void RealCareerTeamManagementTeam::AbbreviationCheck(const std::string& typed) {
    const bool isWhole = typed.size() == size_t(NameRule::Abbreviation.limit);
    Take(own.abbreviation, club->shortestName, NameRule::Abbreviation, isWhole ? typed : "");
}

void RealCareerTeamManagementTeam::Take(std::string& name, const std::string& shipped, const NameRule& rule,
                                        const std::string& typed) {
    const std::string next = rule.Clean(typed);
    const bool isNew = !next.empty() && !NameRule::IsSame(typed, name.empty() ? shipped : name);
    if (isNew) name = NameRule::IsSame(next, shipped) ? "" : next;
    ShowNames();
    if (isNew) edited.Raise();
}

void RealCareerTeamManagementTeam::SetInteractable(bool teamName, bool abbreviation) {
    teamNameField->SetInteractable(teamName);
    abbreviationField->SetInteractable(abbreviation);
}

}  // namespace Corvane::KeldarFootball
