#pragma once

#include "game/foundation/saves/InsertionOrderedMap.h"
#include "game/foundation/saves/SingleObjectStore.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

/// A footballer edited by the player. The name applies in all teams, but the shirt number only in `teamId`.
struct TeamCustomizationPlayer {
    static void Describe(Type<TeamCustomizationPlayer>& type);
    int id = 0;
    std::string firstName, lastName;
    int jerseyNumber = 0, teamId = 0;
};

struct TeamCustomizationTeam {
    static void Describe(Type<TeamCustomizationTeam>& type);
    int id = 0;
    int captainId = 0;                       ///< the chosen captain; 0 for the default
    std::string teamName, teamAbbreviation;  ///< names of the career club; empty for the default
};

struct TeamCustomizationSave {
    static void Describe(Type<TeamCustomizationSave>& type);
    InsertionOrderedMap<TeamCustomizationPlayer> customPlayers;
    InsertionOrderedMap<TeamCustomizationTeam> customTeams;
    static constexpr int kVersion = 2;
    int version = kVersion;
};

/// Stores the player's changes to teams and footballers. Call SaveProgress to save them. To display names, numbers or
/// captains, use TeamDisplay instead.
class TeamCustomizationProgress : public SingleObjectStore<TeamCustomizationSave> {
public:
    /// Loads the store on first use.
    static TeamCustomizationProgress& Instance();

    const TeamCustomizationPlayer* GetPlayerById(int playerId) const { return save.customPlayers.Find(playerId); }
    const TeamCustomizationTeam* GetTeamById(int teamId) const { return save.customTeams.Find(teamId); }
    bool IsTeamEdited(int teamId) const { return GetTeamById(teamId) != nullptr; }
    const TeamCustomizationSave& Save() const { return save; }

    /// Stores a footballer's edited name, and his shirt number in this team. If both are the defaults, removes his
    /// entry instead. Returns false if nothing has changed.
    bool SetPlayer(const TeamPlayerDefinition& player, const TeamDisplay::NameAndNumber& nameAndNumber);
    void SetTeam(int teamId, int captainId, std::string_view teamName, std::string_view teamAbbreviation);
    /// Changes only the captain.
    void SetCaptain(int teamId, int captainId);
    bool RemovePlayer(int playerId) { return save.customPlayers.Remove(playerId); }
    /// Removes the changes to a team. Its footballers keep their edited names.
    void RemoveTeam(int teamId) { save.customTeams.Remove(teamId); }
    void Clear();

    std::string_view SaveFileName() const override { return Core::TeamCustomizationSaveFileName; }
    std::string_view ProgressIndexKey() const override { return Core::TeamCustomizationProgressIndexKey; }

private:
    void OnSaveFileLoadSuccess() override;
};

}  // namespace Corvane::KeldarFootball
