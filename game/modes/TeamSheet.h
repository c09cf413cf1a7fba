#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

struct TeamDefinition;
struct TeamPlayerDefinition;

/// What a player reads and sees of teams and footballers, wherever it is shown: names, shirt numbers, badges, colours.
/// All of it as it ships. Whoever lets it be edited answers here.
class TeamSheet {
public:
    struct Man {
        std::string firstName, lastName;
        int number = 0;

        /// In capitals, the last name alone where there is no other.
        std::string Name() const;
    };
    static Man Of(const TeamPlayerDefinition& player);
    /// 0 for none.
    static int CaptainOf(const TeamDefinition& team);

    static std::string NameOf(const TeamDefinition& team);
    /// Three letters, for the score.
    static std::string AbbreviationOf(const TeamDefinition& team);
    static Asset<Picture> BadgeOf(const TeamDefinition& team);
    /// Of the shirts that it wears as this side of today's match.
    static Color ColorOf(const TeamDefinition& team, TeamSide side);
};

}  // namespace Corvane::KeldarFootball
