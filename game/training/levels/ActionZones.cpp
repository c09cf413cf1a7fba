#include "game/training/levels/ActionZones.h"

#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

void ActionZones::Reset() {
    current = nullptr;
    done = 0;
    for (PratciseCheckpoint* zone : zones) zone->Unmark();
    PratciseCheckpoint::ShowCourseProgress(zones, 0);
}

void ActionZones::Finish() {
    current->GreenColors();
    ++done;
    PratciseCheckpoint::ShowCourseProgress(zones, size_t(done));
}

void ActionZones::ShowMissed() const {
    for (size_t i = size_t(done); i < zones.size(); ++i) zones[i]->RedColors();
}

bool IsBusy(const AbstractController& controller) { return controller.IsSpecialMove() || controller.IsSprinting(); }

}  // namespace Corvane::KeldarFootball
