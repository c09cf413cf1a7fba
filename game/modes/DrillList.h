#pragma once

#include "game/catalogue/modes/PratciseDatabase.h"

namespace Corvane::KeldarFootball {

/// The drills as menus list them: category by category, each with a place from 1. One of them is open; whoever wins it,
/// wherever he plays it, has finished it and opens the next.
struct DrillList {
    static constexpr int kCategories = 4;

    static std::vector<const PratciseDefinition*> All();
    /// The last place that he has finished; 0: none.
    static int Finished();
    /// Finishes a drill if it is the open one, and opens the next.
    static void Win(int drill);
};

}  // namespace Corvane::KeldarFootball
