#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// A pot of teams with similar strength. Each group gets one team from every pot.
struct TeamDrawBasketGroup {
    static void Describe(Type<TeamDrawBasketGroup>& type) { type.Fields<&TeamDrawBasketGroup::teams>(); }
    std::vector<int> teams;
};

/// The pots from which the groups of a cup are drawn.
struct TeamDrawBasket {
    static void Describe(Type<TeamDrawBasket>& type);
    std::vector<TeamDrawBasketGroup> groups;  ///< the pots
    std::vector<int> defaultDraw;             ///< the groups used if no draw takes place; 0 is an empty slot

    std::vector<int> DefaultDraw() const;
    /// Draws `numGroups` groups of `numTeams` teams, with one team from each pot. Keeps teams from the same country
    /// apart if possible. The result lists the teams pot by pot, with 0 for each missing team.
    std::vector<int> DrawTeams(int numGroups, int numTeams) const;
};
template <>
inline constexpr std::string_view DatabaseName<TeamDrawBasket> = "draws";

}  // namespace Corvane::KeldarFootball
