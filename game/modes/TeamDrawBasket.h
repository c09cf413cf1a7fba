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
    /// Draws groups with one team from each of the first `numTeams` pots. Keeps teams from the same country apart if
    /// possible. Returns the teams pot by pot, with 0 where a pot was empty.
    std::vector<int> DrawTeams(int numGroups, int numTeams) const;
};
template <>
inline constexpr std::string_view DatabaseName<TeamDrawBasket> = "draws";

}  // namespace Corvane::KeldarFootball
