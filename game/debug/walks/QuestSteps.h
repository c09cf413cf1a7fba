#pragma once

#include "game/modes/daily/DailyQuestsProgress.h"

namespace Corvane::KeldarFootball {

/// Does what a quest asks for, by the calls that matches, levels and menus make.
void Fulfil(const DailyQuestProgressItem& quest);

}  // namespace Corvane::KeldarFootball
