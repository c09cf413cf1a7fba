#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player {

/// Adds a trick by the player to the match stats if an opponent is close.
void CountTrick(const SoccerPlayer& player);

}  // namespace Corvane::KeldarFootball::Player
