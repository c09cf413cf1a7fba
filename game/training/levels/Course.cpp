#include "game/training/levels/Course.h"

namespace Corvane::KeldarFootball {

void Course::Remember() {
    places.clear();
    for (const PratciseCheckpoint* zone : zones) places.push_back(zone->GetObject().LocalPosition());
}

void Course::Shuffle(int redrawn) {
    constexpr float kLane = 7.5f;
    constexpr int kLanes = 2, kNone = -5;
    Random& random = World::Get().random;
    int previous = kNone;
    for (size_t i = 0; i + 1 < zones.size(); ++i) {
        int lane = random.Range(-kLanes, kLanes + 1);
        while (lane == previous) lane = random.Range(-redrawn, redrawn + 1);
        zones[i]->GetObject().SetLocalPosition(places[i] + Vec3(0, 0, kLane * float(lane)));
        previous = lane;
    }
}

}  // namespace Corvane::KeldarFootball
