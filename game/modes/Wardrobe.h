#pragma once

#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball {

/// What a team wears: its own kits, one of the shop's, or what the league career has put on the player's club. An
/// alternative kit that the shop does not have is the home kit.
const TeamJersey& JerseyOf(const TeamDefinition& team, KitType type, int kitId = 0);

/// Which of its own kits a team wears against others: the away kit, unless shirts could then hardly be told apart.
KitType KitAgainst(const TeamJersey& others, const TeamDefinition& team);

/// None for a team without one.
const TeamJersey* KeeperJerseyOf(const TeamDefinition& team);

/// What a team wears on its side of today's match.
const TeamJersey& JerseyToday(const TeamDefinition& team, TeamSide side);

/// What both keepers wear in today's match, by TeamSide: their usual kits, or others where these look like the shirts
/// of a team, or are the same.
std::array<const TeamJersey*, 2> KeepersToday(const TeamDefinition& home, const TeamDefinition& away);

}  // namespace Corvane::KeldarFootball
