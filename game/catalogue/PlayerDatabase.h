#pragma once

#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/TeamDefinition.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// Every footballer once, and the links that put them into teams. The links of a team, in their order, are its eleven,
/// goalkeeper first. Links are handed out with their player.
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
    /// Replaces the player with the same id; false if there is none.
    bool UpdateExistingPlayer(const PlayerDefinition& player);

    // ---- Squads ----

    std::vector<const TeamPlayerDefinition*> GetPlayersByTeamId(int teamId, bool reverse = false) const;
    /// Positions count from 1, the goalkeeper; 0 or less is one of the eleven by lot.
    const TeamPlayerDefinition* GetPlayerByTeamId(int teamId, int playerPos) const;
    /// His link to either team; `alternativeTeamId` only counts above 0.
    const TeamPlayerDefinition* GetTeamPlayerById(int id, int teamId, int alternativeTeamId = 0) const;
    /// A shirt number that nobody in the team wears; 99 when there is none.
    int GetFreeJersey(int teamId) const;

    // ---- Captains ----

    /// The captain whom the player of the game chose for a team, 0 for none. Set by whoever keeps his choices.
    static inline int (*ChosenCaptain)(int teamId, bool isRealCareer) = nullptr;

    const TeamPlayerDefinition* GetDefaultTeamCaptain(int teamId) const;
    /// False if there is no captain: then the eleventh of the squad stands in.
    bool GetTeamCaptain(int teamId, const TeamPlayerDefinition*& playerDef, bool isRealCareer = false) const;
    /// The chosen one even when he has left the squad; 0 for none.
    int GetTeamCaptainId(int teamId, bool isRealCareer = false) const;

    // ---- Teams of a player ----

    /// An entry is none where no team has the id of the link.
    std::vector<const TeamDefinition*> GetPlayerTeams(int id) const;
    std::vector<int> GetPlayerTeamIDs(int id, bool includeEmpty = false) const;
    /// Ids of players without a club, or, for a nationality, of its players without a national team.
    std::vector<int> OrphanedPlayers(int nationality = 0) const;
    int GetRandomOrphanedPlayer(int nationality = 0) const;
    int GetOrphanedPlayer(int nationality = 0) const;

    /// Reports in the log every team that has not eleven players.
    void CheckNumberOfPlayers() const;

private:
    const TeamPlayerDefinition* Resolve(const TeamPlayerDefinition& link) const;
};
template <>
inline constexpr std::string_view DatabaseName<PlayerDatabase> = "players_v2";

}  // namespace Corvane::KeldarFootball
