#include "engine/draw/Lawn.h"

#include <algorithm>
#include <span>

namespace Corvane::Engine {

namespace {

/// Where the ground is cut along one axis.
struct Cut {
    float at;
    float isLight;
};

/// Cuts at the edges of stripes, which end with one cut and begin with another, and at other places on both sides of
/// the middle.
std::vector<Cut> CutStripes(float size, std::span<const float> others) {
    constexpr float kStripe = 10;
    const int outermost = int(size / 2 / kStripe + 0.5f);
    std::vector<Cut> cuts;
    for (int stripe = -outermost; stripe <= outermost; ++stripe) {
        const float middle = float(stripe) * kStripe, isLight = stripe % 2 == 0 ? 1.0f : 0.0f;
        const float from = std::max(middle - kStripe / 2, -size / 2), to = std::min(middle + kStripe / 2, size / 2);
        const size_t first = cuts.size();
        cuts.push_back({from, isLight});
        for (const float other : others) {
            for (const float at : {-other, other}) {
                if (at > from && at < to) cuts.push_back({at, isLight});
            }
        }
        cuts.push_back({to, isLight});
        std::ranges::sort(cuts.begin() + ptrdiff_t(first), cuts.end(), {}, &Cut::at);
    }
    return cuts;
}

// Where a pitch is worn, and gets darker beyond its lines: the shader works that out for corners only.
constexpr float kAcross[] = {1,  1.8f,  2.6f,  78.4f, 79.2f, 80,     82,  82.8f, 83.6f,
                             92, 93.7f, 95.4f, 97.5f, 99.6f, 101.3f, 103, 106,   109};
constexpr float kAlong[] = {1, 1.8f, 2.6f, 3.4f, 5.3f, 7.2f, 9, 61, 64, 67, 70};

}  // namespace

Mesh MakeLawn(Vec2 size) {
    const std::vector<Cut> columns = CutStripes(size.x, kAcross), rows = CutStripes(size.y, kAlong);
    Mesh lawn;
    lawn.vertices.reserve(columns.size() * rows.size());
    lawn.indices.reserve(lawn.vertices.capacity() * 6);
    for (const Cut& row : rows) {
        for (const Cut& column : columns) {
            lawn.vertices.push_back({{column.at, 0, row.at}, kUp, {}, {column.isLight, row.isLight, 1, 1}, {}, {}});
        }
    }
    const auto width = uint32_t(columns.size());
    for (uint32_t row = 0; row + 1 < rows.size(); ++row) {
        for (uint32_t column = 0; column + 1 < width; ++column) {
            const bool isEdge = rows[row].at == rows[row + 1].at || columns[column].at == columns[column + 1].at;
            if (isEdge) continue;
            const uint32_t at = row * width + column, above = at + width;
            lawn.indices.insert(lawn.indices.end(), {at, above, above + 1, at, above + 1, at + 1});
        }
    }
    return lawn;
}

}  // namespace Corvane::Engine
