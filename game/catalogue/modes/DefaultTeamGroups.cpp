#include "game/catalogue/modes/DefaultTeamGroups.h"

namespace Corvane::KeldarFootball {

void DefaultTeamGroup::Describe(Type<DefaultTeamGroup>& type) {
    type.Fields<&DefaultTeamGroup::groupNum, &DefaultTeamGroup::teamIds>();
}

void DefaultTeamGroups::Describe(Type<DefaultTeamGroups>& type) { type.Fields<&DefaultTeamGroups::groups>(); }

int DefaultTeamGroup::operator[](int index) const {
    return index >= 0 && index < NumTeams() ? teamIds[size_t(index)] : 0;
}

int DefaultTeamGroup::TeamIndex(int teamId) const {
    const auto found = std::ranges::find(teamIds, teamId);
    return found == teamIds.end() ? -1 : int(found - teamIds.begin());
}

std::vector<int> DefaultTeamGroup::Teams() const {
    std::vector<int> teams = teamIds;
    std::erase(teams, 0);
    return teams;
}

const DefaultTeamGroup* DefaultTeamGroups::operator[](int index) const {
    return index >= 0 && index < int(groups.size()) ? &groups[size_t(index)] : nullptr;
}

const DefaultTeamGroup* DefaultTeamGroups::GetGroupForTeam(int teamId) const {
    if (teamId <= 0) return nullptr;
    const auto found = std::ranges::find_if(groups, [&](const auto& group) { return group.HasTeam(teamId); });
    return found == groups.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
