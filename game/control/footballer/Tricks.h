#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player {

/// The human has played a trick. It counts when it was meant for an opponent.
void CountTrick(const SoccerPlayer& player);

}  // namespace Corvane::KeldarFootball::Player
