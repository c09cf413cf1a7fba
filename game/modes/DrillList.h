#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"

namespace Corvane::KeldarFootball {

/// The training drills in menu order. They are unlocked one at a time: completing the open drill unlocks the next one.
struct DrillList {
    static constexpr int kCategoryCount = 4;

    static std::vector<const PratciseDefinition*> AllDrills();
    static int CompletedCount();
    /// Marks a drill as completed, and unlocks the next one. Does nothing unless `drill` is the first uncompleted
    /// drill.
    static void CompleteDrill(int drill);
};

}  // namespace Corvane::KeldarFootball
