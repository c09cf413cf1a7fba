#pragma once

#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

/// Completes a quest with the same calls that matches, levels and menus make.
void CompleteQuest(const DailyQuestProgressItem& quest);

}  // namespace Corvane::KeldarFootball
