#pragma once

#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

/// Completes a quest by reporting the same events as the game does during matches and levels, and in the menu.
void CompleteQuest(const DailyQuestProgressItem& quest);

}  // namespace Corvane::KeldarFootball
