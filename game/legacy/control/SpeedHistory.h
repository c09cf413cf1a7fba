#pragma once

#include <array>
#include <numeric>

namespace Corvane::KeldarFootball {

/// The average speed over the last 30 frames.
class SpeedHistory {
public:
    void Add(float speed) {
        speeds[next] = speed;
        next = (next + 1) % speeds.size();
    }
    float Mean() const { return std::accumulate(speeds.begin(), speeds.end(), 0.0f) / float(speeds.size()); }

private:
    std::array<float, 30> speeds{};  // one per frame
    size_t next = 0;
};

}  // namespace Corvane::KeldarFootball
