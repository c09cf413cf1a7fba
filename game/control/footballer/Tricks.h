#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player {

/// Counts a trick in the match stats if the player performed it close to an opponent.
void CountTrick(const SoccerPlayer& player);

}  // namespace Corvane::KeldarFootball::Player
