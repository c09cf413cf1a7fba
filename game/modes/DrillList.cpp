#include "game/modes/DrillList.h"

#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball {

std::vector<const PratciseDefinition*> DrillList::AllDrills() {
    std::vector<const PratciseDefinition*> drills;
    for (int category = 0; category < kCategoryCount; ++category) {
        std::ranges::copy(Database::Get<PratciseDatabase>().GetPratcisesByCategory(category),
                          std::back_inserter(drills));
    }
    return drills;
}

int DrillList::CompletedCount() {
    return std::clamp(GameData::GetIntOr(Core::MaxFinishedPracticeIDKey, 0), 0, int(AllDrills().size()));
}

void DrillList::CompleteDrill(int drill) {
    const auto drills = AllDrills();
    const int completed = CompletedCount();
    if (completed == int(drills.size()) || drills[size_t(completed)]->id != drill) return;
    GameData::SetInt(Core::MaxFinishedPracticeIDKey, completed + 1);
}

}  // namespace Corvane::KeldarFootball
