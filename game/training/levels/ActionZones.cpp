#include "game/training/levels/ActionZones.h"

#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

void ActionZones::Reset() {
    currentZone = nullptr;
    completedCount = 0;
    for (PratciseCheckpoint* zone : zones) zone->Unmark();
    PratciseCheckpoint::ShowCourseProgress(zones, 0);
}

void ActionZones::CompleteCurrentZone() {
    currentZone->GreenColors();
    ++completedCount;
    PratciseCheckpoint::ShowCourseProgress(zones, size_t(completedCount));
}

void ActionZones::ShowMissedZones() const {
    for (size_t i = size_t(completedCount); i < zones.size(); ++i) {
        zones[i]->RedColors();
        zones[i]->SetAlpha({});
    }
}

bool IsMoveInProgress(const AbstractController& controller) {
    return controller.IsSpecialMove() || controller.IsSprinting();
}

}  // namespace Corvane::KeldarFootball
