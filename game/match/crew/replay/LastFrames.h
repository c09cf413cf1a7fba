#pragma once

#include <utility>
#include <vector>

namespace Corvane::KeldarFootball {

/// What was in the last 42 seconds, written round and round.
template <class T>
class LastFrames {
public:
    static constexpr int kMost = 2500;

    LastFrames() { frames.reserve(kMost); }
    int Count() const { return int(frames.size()); }
    /// The place of the newest frame.
    T& Add() {
        if (Count() < kMost) return frames.emplace_back();
        return frames[std::exchange(oldest, (oldest + 1) % frames.size())];
    }
    /// 0 is the oldest one.
    const T& operator[](int index) const { return frames[(oldest + size_t(index)) % frames.size()]; }

private:
    std::vector<T> frames;
    size_t oldest = 0;
};

}  // namespace Corvane::KeldarFootball
