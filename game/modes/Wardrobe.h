#pragma once

#include "game/catalogue/TeamDefinition.h"

namespace Corvane::KeldarFootball {

/// A team's kit of the given type. For KitType::Alternative, `kitId` selects a kit from the shop. If the shop no longer
/// contains it, returns the home kit.
const TeamJersey& JerseyOf(const TeamDefinition& team, KitType type, int kitId = 0);

/// The kit in which a team should play against the opponent's kit. This is the away kit, unless it looks too similar to
/// the opponent's kit and the home kit has more contrast.
KitType ChooseKitAgainst(const TeamJersey& opponentJersey, const TeamDefinition& team);

/// The kit of the team's goalkeeper, or nullptr if the team has none.
const TeamJersey* KeeperJerseyOf(const TeamDefinition& team);

/// The kit that a team wears in the current match.
const TeamJersey& CurrentJerseyOf(const TeamDefinition& team, TeamSide side);

/// The kits of both goalkeepers in the current match, indexed by TeamSide. Avoids kits that look similar to each other
/// or to the outfield players' shirts.
std::array<const TeamJersey*, 2> CurrentKeeperJerseys(const TeamDefinition& home, const TeamDefinition& away);

}  // namespace Corvane::KeldarFootball
