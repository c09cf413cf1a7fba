#pragma once

#include "engine/scene/Camera.h"
#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

using namespace Corvane::Engine;

// Enumerations used by many modules. Their numeric values are stored in saves and content.

/// The game mode that a match belongs to. Cups that aren't listed here use values from 128 up.
enum class GameType {
    Unknown,
    QuickMatch,
    Season,
    Tournament,
    Pratcise,
    DailyChallenge,
    Copa,
    LoC,
    Euro,
    RealCareer,
    Qatar
};

/// Special rules for a match.
enum class SpecialMode { None, MaxPower, RandomPower, BouncyBall, NoGoalies, FastPlayers };
enum class WeatherType { Random, SunnyDay, CloudyDay, RainyDay, SnowyDay, ClearNight, RainyNight, SnowyNight };

enum class GameState {
    Unknown,
    MatchPreview,
    Kickoff,
    Match,
    PenaltyAttacking,  ///< the player's team takes a penalty
    PenaltyDefending,  ///< the player's goalkeeper faces a penalty
    Corner,
    FreeKick,
    ThrowIn,
    BrankarKickIn,  ///< goal kick
};

/// The half of the pitch that a team defends.
enum class FieldSide { Left, Right };
constexpr FieldSide Opposite(FieldSide side) { return side == FieldSide::Left ? FieldSide::Right : FieldSide::Left; }
/// The sign of the x coordinate in this half of the pitch: -1 for left, 1 for right.
constexpr float OutwardSign(FieldSide side) { return side == FieldSide::Right ? 1.0f : -1.0f; }
/// The sign of the x coordinate in the half that a team attacks, given the half that it defends.
constexpr float UpfieldSign(FieldSide own) { return -OutwardSign(own); }
/// Whether a team plays at home or away.
enum class TeamSide { Home, Away };
/// The end of the goal line from which a corner is taken: Bottom is at negative z, Top at positive z.
enum class StadiumCornerSide { Bottom, Top };

enum class KitType { Home, Away, Alternative };
enum class TeamType { Nation, Club };

/// The version of the footballers' models and controllers. Matches use Third. First and Second are legacy versions for
/// developers.
enum class PlayerGeneration { Unknown, First, Second, Third };
// Positions in the formations of first-generation footballers. Later generations use the TeamPosition enums. The
// numeric values differ, so never cast between them.
enum class PlayerRolePosition { None, Defender, Midfielder, Attacker, Goalkeeper };
enum class PlayerRoleSide { None, Left, Center, Right };
enum class TeamPositionType { UFO, Goalkeeper, Defender, Midfielder, Attacker };
enum class TeamPositionSide { Unknown, Left, Center, Right };

enum class GameStatType { Unknown, Pass, Shot, Tackle, SlideTackle, Distance, TrickTackle, Trick, Aut, Corner };

}  // namespace Corvane::KeldarFootball
