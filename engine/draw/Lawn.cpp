#include "engine/draw/Lawn.h"

#include <algorithm>
#include <span>

namespace Corvane::Engine {

namespace {

/// A vertex coordinate along one axis of the lawn's mesh, and whether its mowing stripe is light.
struct Cut {
    float position;
    float isLight;
};

/// The vertex coordinates along one axis: both ends of each mowing stripe, and additional vertices at the distances
/// `extraCuts` on both sides of the centre.
std::vector<Cut> CutStripes(float size, std::span<const float> extraCuts) {
    constexpr float kStripe = 10;
    const int outermost = int(size / 2 / kStripe + 0.5f);
    std::vector<Cut> cuts;
    for (int stripe = -outermost; stripe <= outermost; ++stripe) {
        const float middle = float(stripe) * kStripe, isLight = stripe % 2 == 0 ? 1.0f : 0.0f;
        const float from = std::max(middle - kStripe / 2, -size / 2), to = std::min(middle + kStripe / 2, size / 2);
        const size_t first = cuts.size();
        cuts.push_back({from, isLight});
        for (const float distance : extraCuts) {
            for (const float at : {-distance, distance}) {
                if (at > from && at < to) cuts.push_back({at, isLight});
            }
        }
        cuts.push_back({to, isLight});
        std::ranges::sort(cuts.begin() + ptrdiff_t(first), cuts.end(), {}, &Cut::position);
    }
    return cuts;
}

}  // namespace

Mesh MakeLawn(Vec2 size, std::span<const float> extraCutsX, std::span<const float> extraCutsZ) {
    const std::vector<Cut> columns = CutStripes(size.x, extraCutsX), rows = CutStripes(size.y, extraCutsZ);
    Mesh lawn;
    lawn.vertices.reserve(columns.size() * rows.size());
    lawn.indices.reserve(lawn.vertices.capacity() * 6);
    for (const Cut& row : rows) {
        for (const Cut& column : columns) {
            lawn.vertices.push_back(
                {{column.position, 0, row.position}, kUp, {}, {column.isLight, row.isLight, 1, 1}, {}, {}});
        }
    }
    const auto width = uint32_t(columns.size());
    for (uint32_t row = 0; row + 1 < rows.size(); ++row) {
        for (uint32_t column = 0; column + 1 < width; ++column) {
            const bool isEdge = rows[row].position == rows[row + 1].position ||
                                columns[column].position == columns[column + 1].position;
            if (isEdge) continue;
            const uint32_t at = row * width + column, above = at + width;
            lawn.indices.insert(lawn.indices.end(), {at, above, above + 1, at, above + 1, at + 1});
        }
    }
    return lawn;
}

}  // namespace Corvane::Engine
