#include "game/catalogue/PlayerDefinition.h"

namespace Corvane::KeldarFootball {

void PlayerDefinitionName::Describe(Type<PlayerDefinitionName>& type) {
    type.Fields<&PlayerDefinitionName::firstName, &PlayerDefinitionName::lastName,
                &PlayerDefinitionName::nationality>();
}

void PlayerDefinition::Describe(Type<PlayerDefinition>& type) {
    type.Fields<&PlayerDefinition::id, &PlayerDefinition::faceId, &PlayerDefinition::defName>();
}

void TeamPlayerDefinition::Describe(Type<TeamPlayerDefinition>& type) {
    type.Fields<&TeamPlayerDefinition::playerId, &TeamPlayerDefinition::teamId, &TeamPlayerDefinition::jerseyNumber,
                &TeamPlayerDefinition::isCaptain>();
}

bool TeamPlayerDefinition::Update(int newTeamId, int newJerseyNumber, bool captain) {
    const bool changes = std::tie(teamId, jerseyNumber, isCaptain) != std::tie(newTeamId, newJerseyNumber, captain);
    teamId = newTeamId;
    jerseyNumber = newJerseyNumber;
    isCaptain = captain;
    return changes;
}

}  // namespace Corvane::KeldarFootball
