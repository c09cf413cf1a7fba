#include "game/training/levels/Course.h"

namespace Corvane::KeldarFootball {

void Course::StorePositions() {
    middlePositions.clear();
    for (const PratciseCheckpoint* zone : zones) middlePositions.push_back(zone->GetObject().LocalPosition());
}

void Course::ShuffleLanes(int redrawRange) {
    constexpr float kLaneWidth = 7.5f;
    constexpr int kMaxLane = 2, kMaxLaneChange = 2;
    Random& random = World::Get().random;
    int previous = 0;
    for (size_t i = 0; i + 1 < zones.size(); ++i) {
        int lane = random.Range(-kMaxLane, kMaxLane + 1);
        while (i > 0 && (lane == previous || std::abs(lane - previous) > kMaxLaneChange)) {
            lane = random.Range(-redrawRange, redrawRange + 1);
        }
        zones[i]->GetObject().SetLocalPosition(middlePositions[i] + Vec3(0, 0, kLaneWidth * float(lane)));
        previous = lane;
    }
}

}  // namespace Corvane::KeldarFootball
