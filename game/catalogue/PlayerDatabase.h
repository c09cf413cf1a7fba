#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// All footballers, and the links that assign them to teams. A team has eleven links in order, goalkeeper first. Links
/// returned by these functions have `refPlayer` set.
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
    /// Replaces the player with the same id. Returns false if there is none.
    bool UpdateExistingPlayer(const PlayerDefinition& player);

    // ---- Squads ----

    std::vector<const TeamPlayerDefinition*> GetPlayersByTeamId(int teamId, bool reverse = false) const;
    /// `playerPos` counts from 1, the goalkeeper. 0 or less selects one of the eleven at random.
    const TeamPlayerDefinition* GetPlayerByTeamId(int teamId, int playerPos) const;
    /// The footballer's link to one of two teams. `alternativeTeamId` is ignored unless above 0.
    const TeamPlayerDefinition* GetTeamPlayerById(int id, int teamId, int alternativeTeamId = 0) const;
    /// A shirt number that nobody in the team wears, or 99 if there is none.
    int GetFreeJersey(int teamId) const;

    // ---- Captains ----

    /// Returns the id of the captain that the player has chosen for a team, or 0. Set by the module that stores the
    /// choice.
    static inline int (*GetChosenCaptain)(int teamId, bool isRealCareer) = nullptr;

    const TeamPlayerDefinition* GetDefaultTeamCaptain(int teamId) const;
    /// Returns false if there is no captain. `playerDef` is then the eleventh footballer of the squad.
    bool GetTeamCaptain(int teamId, const TeamPlayerDefinition*& playerDef, bool isRealCareer = false) const;
    /// 0 if there is none. May return a chosen captain who has left the squad.
    int GetTeamCaptainId(int teamId, bool isRealCareer = false) const;

    // ---- Teams of a player ----

    /// Contains nullptr for links whose team doesn't exist.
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
