#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// A kick or throw that somebody takes while play rests. A match or level has one at a time, or none: from when
/// everybody stands for it until play goes on. A penalty lasts until it is judged and everybody has seen that.
struct SetPiece {
    enum Kind : int { None, ThrowIn, GoalKick, Corner, FreeKick, Penalty };
    Kind kind = None;
    Ref<SoccerPlayer> taker{};
    bool isHumans = true;                                  ///< the human's team takes it
    FieldSide side = FieldSide::Right;                     ///< whose goal is near
    StadiumCornerSide corner = StadiumCornerSide::Bottom;  ///< where the ball lies for a corner
    bool mayBeTaken = false;                               ///< nothing hides the pitch, and he has not kicked yet

    explicit operator bool() const { return kind != None; }
    /// Its kind if the human's team takes it, else None.
    Kind Ours() const { return isHumans ? kind : None; }
    /// The set piece of the match or level, or none.
    static const SetPiece& Current();
};

}  // namespace Corvane::KeldarFootball
