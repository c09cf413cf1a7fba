#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The team ids of a cup group or a league, by slot. 0 marks an empty slot.
struct DefaultTeamGroup {
    static void Describe(Type<DefaultTeamGroup>& type);
    int groupNum = 0;
    std::vector<int> teamIds;

    /// The team id in a slot, or 0 if out of range.
    int operator[](int index) const;
    /// The team's slot, or -1 if it isn't in the group.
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
    /// The group at an index, or nullptr if out of range.
    const DefaultTeamGroup* operator[](int index) const;
    const DefaultTeamGroup* GetGroupForTeam(int teamId) const;
};

}  // namespace Corvane::KeldarFootball
