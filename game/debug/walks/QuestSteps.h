#pragma once

#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

/// Completes a quest by reporting the same events as matches, levels and menus.
void CompleteQuest(const DailyQuestProgressItem& quest);

}  // namespace Corvane::KeldarFootball
