#include "game/catalogue/PlayerDefinition.h"

namespace Corvane::KeldarFootball {

void PlayerDefinitionName::Describe(Type<PlayerDefinitionName>& type) {
    type.Field("firstName", &PlayerDefinitionName::firstName);
    type.Field("lastName", &PlayerDefinitionName::lastName);
    type.Field("nationality", &PlayerDefinitionName::nationality);
}

void PlayerDefinition::Describe(Type<PlayerDefinition>& type) {
    type.Field("id", &PlayerDefinition::id);
    type.Field("faceId", &PlayerDefinition::faceId);
    type.Field("defName", &PlayerDefinition::defName);
}

void TeamPlayerDefinition::Describe(Type<TeamPlayerDefinition>& type) {
    type.Field("playerId", &TeamPlayerDefinition::playerId);
    type.Field("teamId", &TeamPlayerDefinition::teamId);
    type.Field("jerseyNumber", &TeamPlayerDefinition::jerseyNumber);
    type.Field("isCaptain", &TeamPlayerDefinition::isCaptain);
}

bool TeamPlayerDefinition::Update(int newTeamId, int newJerseyNumber, bool captain) {
    const bool changes = std::tie(teamId, jerseyNumber, isCaptain) != std::tie(newTeamId, newJerseyNumber, captain);
    teamId = newTeamId;
    jerseyNumber = newJerseyNumber;
    isCaptain = captain;
    return changes;
}

}  // namespace Corvane::KeldarFootball
