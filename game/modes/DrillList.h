#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"

namespace Corvane::KeldarFootball {

/// All drills in menu order: category by category, numbered from 1. They are unlocked one at a time. Winning the open
/// drill in training completes it and unlocks the next.
struct DrillList {
    static constexpr int kCategoryCount = 4;

    static std::vector<const PratciseDefinition*> AllDrills();
    /// The number of the last completed drill, or 0.
    static int CompletedCount();
    /// Completes a drill if it is the open one, and unlocks the next.
    static void CompleteDrill(int drill);
};

}  // namespace Corvane::KeldarFootball
