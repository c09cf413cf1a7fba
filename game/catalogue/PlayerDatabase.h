#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// All footballers, and the links that assign them to teams. Each team has eleven links, starting with the goalkeeper.
/// Functions that return a link also set its `refPlayer`.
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
    /// Returns the footballer at a position in the squad, from 1 (the goalkeeper) to 11. If `playerPos` is 0 or less,
    /// returns a random footballer.
    const TeamPlayerDefinition* GetPlayerByTeamId(int teamId, int playerPos) const;
    /// Returns the footballer's link to a team, or to the alternative team if one is given. Returns nullptr if he is in
    /// neither.
    const TeamPlayerDefinition* GetTeamPlayerById(int id, int teamId, int alternativeTeamId = 0) const;
    /// Returns a shirt number that is still free in the team, or 99 if all are taken.
    int GetFreeJersey(int teamId) const;

    // ---- Captains ----

    /// Returns the id of the captain that the player has chosen for a team, or 0 if there is none. Set by the module
    /// that stores the choice.
    static inline int (*GetChosenCaptain)(int teamId, bool isRealCareer) = nullptr;

    const TeamPlayerDefinition* GetDefaultTeamCaptain(int teamId) const;
    /// Sets `playerDef` to the team's captain and returns true. If the team has no captain, sets it to the last
    /// footballer in the squad and returns false.
    bool GetTeamCaptain(int teamId, const TeamPlayerDefinition*& playerDef, bool isRealCareer = false) const;
    /// Returns the id of the captain that the player has chosen, or else of the default captain. Returns 0 if there is
    /// neither.
    int GetTeamCaptainId(int teamId, bool isRealCareer = false) const;

    // ---- A footballer's teams ----

    /// Returns the teams of a footballer. Contains nullptr for teams that don't exist.
    std::vector<const TeamDefinition*> GetPlayerTeams(int id) const;
    std::vector<int> GetPlayerTeamIDs(int id, bool includeEmpty = false) const;
    /// Returns the ids of footballers without a club. If `nationality` is set, returns the footballers from that
    /// country who aren't in a national team instead.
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
