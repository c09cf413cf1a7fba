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
    static constexpr int kPlayersPerTeam = 11;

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
    /// The footballer at a position in the squad, from 1 (the goalkeeper) to 11. If `playerPos` is 0 or less, returns a
    /// random footballer.
    const TeamPlayerDefinition* GetPlayerByTeamId(int teamId, int playerPos) const;
    /// The link between the footballer `id` and the team `teamId` or `alternativeTeamId` (0 for none). nullptr if he is
    /// in neither team.
    const TeamPlayerDefinition* GetTeamPlayerById(int id, int teamId, int alternativeTeamId = 0) const;
    /// A shirt number that is still free in the team, or 99 if all are taken.
    int GetFreeJersey(int teamId) const;

    // ---- Captains ----

    /// Callback that returns the id of the captain chosen by the player for a team, or 0 if there is none. Set by the
    /// module that stores the choice.
    static inline int (*chosenCaptainIdProvider)(int teamId, bool isRealCareer) = nullptr;

    const TeamPlayerDefinition* GetDefaultTeamCaptain(int teamId) const;
    /// Sets `playerDef` to the team's captain and returns true. If the team has no captain, sets it to the last
    /// footballer in the squad and returns false.
    bool GetTeamCaptain(int teamId, const TeamPlayerDefinition*& playerDef, bool isRealCareer = false) const;
    /// The id of the captain chosen by the player, or else of the default captain. 0 if there is neither.
    int GetTeamCaptainId(int teamId, bool isRealCareer = false) const;

    // ---- A footballer's teams ----

    /// The teams for which a footballer plays. Contains nullptr for each team that isn't in the database.
    std::vector<const TeamDefinition*> GetPlayerTeams(int id) const;
    std::vector<int> GetPlayerTeamIDs(int id, bool includeEmpty = false) const;
    /// The ids of all footballers without a club or, if `nationality` is set, of all footballers from that country
    /// without a national team.
    std::vector<int> OrphanedPlayers(int nationality = 0) const;
    int GetRandomOrphanedPlayer(int nationality = 0) const;
    int GetOrphanedPlayer(int nationality = 0) const;

    /// Logs every team that doesn't have exactly eleven footballers.
    void CheckNumberOfPlayers() const;

private:
    const TeamPlayerDefinition* ResolvePlayerReference(const TeamPlayerDefinition& teamPlayer) const;
};
template <>
inline constexpr std::string_view DatabaseName<PlayerDatabase> = "players_v2";

}  // namespace Corvane::KeldarFootball
