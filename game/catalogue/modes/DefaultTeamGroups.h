#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The ids of the teams in a cup group or a league. 0 marks an empty slot.
struct DefaultTeamGroup {
    static void Describe(Type<DefaultTeamGroup>& type);
    int groupNum = 0;
    std::vector<int> teamIds;

    /// The id of the team in a slot, or 0 if there is no such slot.
    int operator[](int index) const;
    /// The slot of a team, or -1 if it isn't in the group.
    int TeamIndex(int teamId) const;
    bool HasTeam(int teamId) const { return TeamIndex(teamId) >= 0; }
    /// The group's teams, without empty slots.
    std::vector<int> Teams() const;
    int NumTeams() const { return int(teamIds.size()); }
};

/// A list of team groups. Several databases have this format, such as "copaTeams2024" and "realCareerTeams".
struct DefaultTeamGroups {
    static void Describe(Type<DefaultTeamGroups>& type);
    std::vector<DefaultTeamGroup> groups;

    const std::vector<DefaultTeamGroup>& Groups() const { return groups; }
    /// The group at an index, or nullptr if there is no such group.
    const DefaultTeamGroup* operator[](int index) const;
    const DefaultTeamGroup* GetGroupForTeam(int teamId) const;
};

}  // namespace Corvane::KeldarFootball
