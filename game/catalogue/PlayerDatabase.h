#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// All footballers, and the links that assign them to teams. Each team has eleven links, starting with the goalkeeper.
/// Links that are returned as pointers have `refPlayer` set.
class PlayerDatabase {
public:
    static void Describe(Type<PlayerDatabase>& type);
    static constexpr int kSquadSize = 11;

    std::vector<PlayerDefinition> players;
    std::vector<TeamPlayerDefinition> playersToTeams;

    const std::vector<PlayerDefinition>& Players() const { return players; }
    const std::vector<TeamPlayerDefinition>& TeamPlayers() const { return playersToTeams; }
    const PlayerDefinition* GetPlayerById(int id) const;
    int MaxPlayedID() const;
    /// Replaces the footballer with the same id. Returns false if there is none.
    bool UpdateExistingPlayer(const PlayerDefinition& player);

    // ---- Squads ----

    std::vector<const TeamPlayerDefinition*> GetPlayersByTeamId(int teamId, bool reverse = false) const;
    /// Returns a footballer by his place in the squad: `playerPos` is 1 for the goalkeeper, up to 11. If it is 0 or
    /// less, returns a random footballer from the squad.
    const TeamPlayerDefinition* GetPlayerByTeamId(int teamId, int playerPos) const;
    /// The footballer's link to either of two teams. `alternativeTeamId` is ignored if it is 0 or less.
    const TeamPlayerDefinition* GetTeamPlayerById(int id, int teamId, int alternativeTeamId = 0) const;
    /// A shirt number that is still free in the team, or 99 if all are taken.
    int GetFreeJersey(int teamId) const;

    // ---- Captains ----

    /// Returns the id of the captain that the player has chosen for a team, or 0 if they haven't chosen one or he is no
    /// longer in the squad. Set by the module that stores the choice.
    static inline int (*GetChosenCaptain)(int teamId, bool isRealCareer) = nullptr;

    const TeamPlayerDefinition* GetDefaultTeamCaptain(int teamId) const;
    /// Sets `playerDef` to the team's captain and returns true. If the team has none, sets it to the squad's eleventh
    /// footballer and returns false.
    bool GetTeamCaptain(int teamId, const TeamPlayerDefinition*& playerDef, bool isRealCareer = false) const;
    /// The id of the captain chosen by the player, otherwise of the default captain. 0 if there is none.
    int GetTeamCaptainId(int teamId, bool isRealCareer = false) const;

    // ---- A footballer's teams ----

    /// The teams of a footballer. Contains nullptr for each of his links whose team doesn't exist.
    std::vector<const TeamDefinition*> GetPlayerTeams(int id) const;
    std::vector<int> GetPlayerTeamIDs(int id, bool includeEmpty = false) const;
    /// Ids of footballers without a club. If `nationality` is set, ids of that country's footballers without a national
    /// team.
    std::vector<int> OrphanedPlayers(int nationality = 0) const;
    int GetRandomOrphanedPlayer(int nationality = 0) const;
    int GetOrphanedPlayer(int nationality = 0) const;

    /// Logs every team that doesn't have exactly eleven footballers.
    void CheckNumberOfPlayers() const;

private:
    const TeamPlayerDefinition* ResolvePlayer(const TeamPlayerDefinition& link) const;
};
template <>
inline constexpr std::string_view DatabaseName<PlayerDatabase> = "players_v2";

}  // namespace Corvane::KeldarFootball
