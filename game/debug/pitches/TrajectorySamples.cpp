#include "game/debug/pitches/TrajectorySamples.h"

namespace Corvane::KeldarFootball {

std::vector<Vec3> TrajectorySamples::Path(Vec3 from, Vec3 direction) const {
    constexpr int kParts = 100;
    std::vector<Vec3> path;
    for (int part = 0; part <= kParts; ++part) {
        const float fraction = float(part) / kParts;
        const auto distance = query.QueryX(fraction, true), height = query.QueryY(fraction, true);
        if (distance && height) path.push_back(from + direction * *distance + kUp * *height);
    }
    return path;
}

}  // namespace Corvane::KeldarFootball
