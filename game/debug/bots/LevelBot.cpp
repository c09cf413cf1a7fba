#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

void LevelView::RunTo(Vec3 point) const {
    const Vec3 way = Normalized(Flat(point - Man().Position()));
    thumbs.Push({way.x, way.z});
}

PratciseCheckpoint* LevelView::NextZone() const {
    PratciseCheckpoint* next = nullptr;
    Script().GetObject().ForEach<PratciseCheckpoint>([&](PratciseCheckpoint& zone) {
        if (zone.IsOpen() && (!next || zone.intData < next->intData)) next = &zone;
    });
    return next;
}

}  // namespace Corvane::KeldarFootball
