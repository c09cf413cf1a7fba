#include "game/debug/pitches/TrajectorySamples.h"

namespace Corvane::KeldarFootball {

std::vector<Vec3> TrajectorySamples::Way(Vec3 from, Vec3 direction) const {
    constexpr int kParts = 100;
    std::vector<Vec3> way;
    for (int part = 0; part <= kParts; ++part) {
        const float share = float(part) / kParts;
        const auto distance = query.QueryX(share, true), height = query.QueryY(share, true);
        if (distance && height) way.push_back(from + direction * *distance + kUp * *height);
    }
    return way;
}

}  // namespace Corvane::KeldarFootball
