#pragma once

#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// Teams of about the same strength: each group gets one of them.
struct TeamDrawBasketGroup {
    static void Describe(Type<TeamDrawBasketGroup>& type) { type.Fields<&TeamDrawBasketGroup::teams>(); }
    std::vector<int> teams;
};

/// The pots from which groups are drawn. Whoever draws gets the teams pot by pot, as SeasonProgressGroups deals them.
struct TeamDrawBasket {
    static void Describe(Type<TeamDrawBasket>& type);
    std::vector<TeamDrawBasketGroup> groups;  ///< the pots
    std::vector<int> defaultDraw;             ///< for who draws nothing; 0 is nobody

    std::vector<int> DefaultDraw() const;
    /// So many groups, each with a team of each of the first pots. Teams of one country stay apart while they can.
    /// 0 where a pot had none left.
    std::vector<int> DrawTeams(int numGroups, int numTeams) const;
};
template <>
inline constexpr std::string_view DatabaseName<TeamDrawBasket> = "draws";

}  // namespace Corvane::KeldarFootball
