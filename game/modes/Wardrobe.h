#pragma once

#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball {

/// One of a team's kits: its own, a shop kit, or a kit that the league career has given to the player's club. The home
/// kit is used if an alternative kit is no longer in the shop.
const TeamJersey& JerseyOf(const TeamDefinition& team, KitType type, int kitId = 0);

/// Chooses a kit to wear against an opponent's shirts: the away kit, unless it is hard to tell apart from them and the
/// home kit has more contrast.
KitType ChooseKitAgainst(const TeamJersey& opponentJersey, const TeamDefinition& team);

/// The kit of the team's goalkeeper, or nullptr if the team has none.
const TeamJersey* KeeperJerseyOf(const TeamDefinition& team);

/// The kit that a team wears in the current match.
const TeamJersey& CurrentJerseyOf(const TeamDefinition& team, TeamSide side);

/// The kits of both goalkeepers in the current match, by TeamSide. Uses their default kits, unless these resemble each
/// other or the shirts of a team.
std::array<const TeamJersey*, 2> CurrentKeeperJerseys(const TeamDefinition& home, const TeamDefinition& away);

}  // namespace Corvane::KeldarFootball
