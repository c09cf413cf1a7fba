#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

struct PlayerDefinitionName {
    static void Describe(Type<PlayerDefinitionName>& type);
    std::string firstName, lastName;
    int nationality = 0;
};

/// A footballer, independent of the teams he plays for. Contains his original name; names edited by the player are
/// saved with the customized teams.
struct PlayerDefinition {
    static void Describe(Type<PlayerDefinition>& type);
    int id = 0;
    int faceId = 0;  ///< 0: no face of his own
    PlayerDefinitionName defName;

    const std::string& FirstName() const { return defName.firstName; }
    const std::string& LastName() const { return defName.lastName; }
    int Nationality() const { return defName.nationality; }
};

/// Assigns a footballer to a team, with his shirt number and captaincy.
struct TeamPlayerDefinition {
    static void Describe(Type<TeamPlayerDefinition>& type);
    int playerId = 0;
    int teamId = 0;  ///< 0 or less: no team
    int jerseyNumber = 9;
    bool isCaptain = false;
    mutable const PlayerDefinition* refPlayer = nullptr;  ///< set by PlayerDatabase when it returns the link

    int FaceId() const { return refPlayer->faceId; }
    const std::string& FirstName() const { return refPlayer->FirstName(); }
    const std::string& LastName() const { return refPlayer->LastName(); }
    int Nationality() const { return refPlayer->Nationality(); }
    /// Changes the footballer's team, shirt number and captaincy. Returns false if they are already the same.
    bool Update(int newTeamId, int newJerseyNumber, bool captain);
};

}  // namespace Corvane::KeldarFootball
