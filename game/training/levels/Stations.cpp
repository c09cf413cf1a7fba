#include "game/training/levels/Stations.h"

#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

void Stations::Reset() {
    current = nullptr;
    done = 0;
    for (PratciseCheckpoint* zone : zones) zone->Unmark();
    PratciseCheckpoint::PointTo(zones, 0);
}

void Stations::Finish() {
    current->GreenColors();
    ++done;
    PratciseCheckpoint::PointTo(zones, size_t(done));
}

void Stations::ShowMissed() const {
    for (size_t i = size_t(done); i < zones.size(); ++i) zones[i]->RedColors();
}

bool IsBusy(const AbstractController& controller) { return controller.IsSpecialMove() || controller.IsSprinting(); }

}  // namespace Corvane::KeldarFootball
