#pragma once

#include "engine/scene/Camera.h"
#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

using namespace Corvane::Engine;

// Enumerations that many rooms share. Their numbers stand in saved files and in content.

/// The mode that a match belongs to. A cup that only its record knows has a number from 128 on.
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

/// What makes a match different from an ordinary one.
enum class SpecialMode { None, MaxPower, RandomPower, BouncyBall, NoGoalies, FastPlayers };
enum class WeatherType { Random, SunnyDay, CloudyDay, RainyDay, SnowyDay, ClearNight, RainyNight, SnowyNight };

enum class GameState {
    Unknown,
    MatchPreview,
    Kickoff,
    Match,
    PenaltyAttacking,  ///< the human's team takes a penalty
    PenaltyDefending,  ///< the human's goalkeeper faces one
    Corner,
    FreeKick,
    ThrowIn,
    BrankarKickIn,  ///< goal kick
};

/// The half that a team defends.
enum class FieldSide { Left, Right };
constexpr FieldSide Opposite(FieldSide side) { return side == FieldSide::Left ? FieldSide::Right : FieldSide::Left; }
/// The sign of x in a half of the pitch.
constexpr float Outward(FieldSide side) { return side == FieldSide::Right ? 1.0f : -1.0f; }
/// The sign of x in the other half: where a team attacks that defends this one.
constexpr float Upfield(FieldSide own) { return -Outward(own); }
/// Which team of the fixture it is.
enum class TeamSide { Home, Away };
/// The end of a goal line where a corner is taken: Bottom is z below 0.
enum class StadiumCornerSide { Bottom, Top };

enum class KitType { Home, Away, Alternative };
enum class TeamType { Nation, Club };

/// Of the footballers' models and their controllers.
enum class PlayerGeneration { Unknown, First, Second, Third };
// Two generations number the roles of a team differently: never cast between them.
enum class PlayerRolePosition { None, Defender, Midfielder, Attacker, Goalkeeper };
enum class PlayerRoleSide { None, Left, Center, Right };
enum class TeamPositionType { UFO, Goalkeeper, Defender, Midfielder, Attacker };
enum class TeamPositionSide { Unknown, Left, Center, Right };

enum class GameStatType { Unknown, Pass, Shot, Tackle, SlideTackle, Distance, TrickTackle, Trick, Aut, Corner };

}  // namespace Corvane::KeldarFootball
