#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player {

/// Counts a trick of the human in the statistics of the match, if an opponent is near.
void CountTrick(const SoccerPlayer& player);

}  // namespace Corvane::KeldarFootball::Player
