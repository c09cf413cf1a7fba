#pragma once

#include "game/foundation/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class TeamType { Nation, Club };
/// The cup or region that a team takes part in. GameType numbers the cups differently: never cast between them.
enum class TeamTypeFlag { None = 0, Copa = 1, Europe = 2, America = 4, Other = 8, LoC = 16, Euro = 32, Qatar = 64 };
enum class TeamJerseyType { Dark, Light };
enum class UEFAAssociation {
    Unknown,
    Spain,
    England,
    Germany,
    Russia,
    Belgium,
    Serbia,
    France,
    Italy,
    Ukraine,
    Netherlands,
    Turkey,
    Portugal,
    Greece,
    Croatia,
    Austria,
    CzechRepublic,
    Hungary,
    Denmark,
    Sweden,
    Switzerland,
    Scotland,
    Israel,
    SaudiArabia,
};

struct TeamJersey {
    int id = 0;
    TeamJerseyType type = TeamJerseyType::Dark;
    Color nameColor{0, 0, 0, 1};  ///< of names drawn on it
};

struct TeamAttributes {
    int attack = 75, midfield = 75, defense = 75;
    int Overall() const { return (attack + midfield + defense) / 3; }
};

/// A national team or a club.
struct TeamDefinition {
    std::string name, shortName, shortestName;
    int id = 0;
    int faceId = 0;           ///< for its footballers who have none
    int selectionFaceId = 0;  ///< preferred to it where a team is chosen
    int nationality = 0;
    UEFAAssociation association = UEFAAssociation::Unknown;
    TeamType type = TeamType::Nation;
    int typeFlag = 0;  ///< bits of TeamTypeFlag
    Color color{0, 230 / 255.0f, 235 / 255.0f, 80 / 255.0f};
    Color alternateColor{1, 1, 1, 80 / 255.0f};
    int gkJerseyId = 0, gkAlternateJerseyId = 0;
    TeamJersey homeJersey, awayJersey;
    TeamAttributes stats;

    bool HasType(TeamTypeFlag flag) const { return (typeFlag & int(flag)) != 0; }
};

}  // namespace Corvane::KeldarFootball
