#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// A pot of teams with similar strength. Each group gets one team from every pot.
struct TeamDrawBasketGroup {
    static void Describe(Type<TeamDrawBasketGroup>& type) { type.Fields<&TeamDrawBasketGroup::teams>(); }
    std::vector<int> teams;
};

/// The pots for the draw of a group stage. Teams are drawn pot by pot, as SeasonProgressGroups::AddTeam expects them.
struct TeamDrawBasket {
    static void Describe(Type<TeamDrawBasket>& type);
    std::vector<TeamDrawBasketGroup> groups;  ///< the pots
    std::vector<int> defaultDraw;             ///< the groups used if no draw takes place; 0 is an empty slot

    std::vector<int> DefaultDraw() const;
    /// Draws a team from each of the first `numTeams` pots for every group. Teams from the same country are kept apart
    /// if possible. The result contains 0 where a pot was empty.
    std::vector<int> DrawTeams(int numGroups, int numTeams) const;
};
template <>
inline constexpr std::string_view DatabaseName<TeamDrawBasket> = "draws";

}  // namespace Corvane::KeldarFootball
