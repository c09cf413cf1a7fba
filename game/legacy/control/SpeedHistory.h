#pragma once

#include <array>
#include <numeric>

namespace Corvane::KeldarFootball {

/// Calculates the average speed over the last 30 frames.
class SpeedHistory {
public:
    void Add(float speed) {
        speeds[nextIndex] = speed;
        nextIndex = (nextIndex + 1) % speeds.size();
    }
    float AverageSpeed() const { return std::accumulate(speeds.begin(), speeds.end(), 0.0f) / float(speeds.size()); }

private:
    std::array<float, 30> speeds{};  // one per frame
    size_t nextIndex = 0;
};

}  // namespace Corvane::KeldarFootball
