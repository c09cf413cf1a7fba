#pragma once

#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// All teams, and the kits and gloves of goalkeepers.
class TeamDatabase {
public:
    static void Describe(Type<TeamDatabase>& type);
    using Teams = std::vector<const TeamDefinition*>;
    static constexpr int kNoFilter = 0;

    std::vector<Asset<Picture>> goalieJerseys, goalieJerseys2ndGen;  ///< for older footballer models; chosen at random
    std::vector<TeamJersey> goalieJerseys3rdGen;                     ///< looked up by id
    std::vector<Asset<Picture>> goalieGloves;
    std::vector<TeamDefinition> teams;

    int Size() const { return int(teams.size()); }
    int NumClubs() const { return CountTeams(TeamType::Club); }
    int NumNations() const { return CountTeams(TeamType::Nation); }
    Teams Clubs() const { return GetTeamsByType(TeamType::Club); }
    Teams Nations() const { return GetTeamsByType(TeamType::Nation); }
    const std::vector<TeamDefinition>& AllTeams() const { return teams; }

    const TeamDefinition* GetTeamById(int id) const;
    /// The team with this displayed name (ignoring case), or nullptr.
    const TeamDefinition* GetTeamByName(std::string_view name) const;
    /// All teams of a type. If `filterFlag` is set, only returns teams that have one of these flags.
    Teams GetTeamsByType(TeamType type, int filterFlag = kNoFilter) const;

    /// A random goalkeeper kit that differs from the kit at index `exceptFor`, if possible. Sets `index` to the index
    /// of the returned kit. Returns nullptr for third-generation models, whose kits are looked up by id.
    const Asset<Picture>* GetRandomGoalieJersey(int& index, int exceptFor, PlayerGeneration generation) const;
    const Asset<Picture>* GetRandomGoalieGloves(int& index, int exceptFor) const;
    const TeamJersey* GetGoalieJerseyById(int id) const;

    /// Releases the images of all teams' kits. Goalkeeper kits stay loaded.
    void UnloadAll() const;

private:
    int CountTeams(TeamType type) const;
};
template <>
inline constexpr std::string_view DatabaseName<TeamDatabase> = "teams_cartoon";

}  // namespace Corvane::KeldarFootball
