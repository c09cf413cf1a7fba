#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player {

/// Counts a trick by the player in the match stats, if an opponent is close.
void CountTrick(const SoccerPlayer& player);

}  // namespace Corvane::KeldarFootball::Player
