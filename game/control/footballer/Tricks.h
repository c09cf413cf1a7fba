#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball::Player {

/// The human has played a trick. It counts for quests and achievements if an opponent was near.
void CountTrick(const SoccerPlayer& player);

}  // namespace Corvane::KeldarFootball::Player
