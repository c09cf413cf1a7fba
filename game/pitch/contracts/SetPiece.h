#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// A kick or throw that restarts play, such as a corner. It is active from the moment everybody is in position until
/// play resumes.
struct SetPiece {
    enum Kind : int { None, ThrowIn, GoalKick, Corner, FreeKick, Penalty };
    Kind kind = None;
    Ref<SoccerPlayer> taker{};
    bool isForHumanTeam = true;                            ///< taken by the player's team
    FieldSide side = FieldSide::Right;                     ///< the half in which it is taken
    StadiumCornerSide corner = StadiumCornerSide::Bottom;  ///< where the ball is placed for a corner
    bool canBeTaken = false;                               ///< the pitch is visible and the taker hasn't kicked yet

    explicit operator bool() const { return kind != None; }
    /// The kind of set piece if the player's team takes it, otherwise None.
    Kind KindForHumanTeam() const { return isForHumanTeam ? kind : None; }
    /// The current set piece. If no set piece is being taken, `kind` is None.
    static const SetPiece& Current();
};

}  // namespace Corvane::KeldarFootball
