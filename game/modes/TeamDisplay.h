#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

struct TeamDefinition;
struct TeamPlayerDefinition;

/// Provides the names, shirt numbers, badges and colours to display for teams and footballers. The player's changes
/// take precedence over the defaults.
class TeamDisplay {
public:
    struct NameAndNumber {
        std::string firstName, lastName;
        int number = 0;

        /// The full name in capitals.
        std::string FullName() const;
        /// The abbreviated name for lists, such as "L. Moreno".
        std::string ShortName() const;
        bool operator==(const NameAndNumber&) const = default;
    };
    static NameAndNumber NameAndNumberOf(const TeamPlayerDefinition& player);
    static NameAndNumber DefaultNameAndNumberOf(const TeamPlayerDefinition& player);
    /// The id of the team's captain, or 0 if there is none.
    static int CaptainIdOf(const TeamDefinition& team);

    static std::string NameOf(const TeamDefinition& team);
    /// The short name for lists.
    static std::string ShortNameOf(const TeamDefinition& team);
    /// The three-letter abbreviation for the scoreboard.
    static std::string AbbreviationOf(const TeamDefinition& team);
    static Asset<Picture> BadgeOf(const TeamDefinition& team);
    /// The address of a kit with the team's badge on the shirt. Append the type of image, such as "/dress"; see Kit.
    static std::string KitAddressOf(const TeamDefinition& team, int kitId);
    /// The shirt colour of one of the team's kits.
    static Color KitColorOf(const TeamDefinition& team, KitType kit, int kitId = 0);
    /// The colour of the shirts that the team wears in the current match.
    static Color KitColorOf(const TeamDefinition& team, TeamSide side);
};

}  // namespace Corvane::KeldarFootball
