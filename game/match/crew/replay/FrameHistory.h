#pragma once

#include <utility>
#include <vector>

namespace Corvane::KeldarFootball {

/// A ring buffer that stores one entry per frame, for the last 2500 frames (42 seconds).
template <class T>
class FrameHistory {
public:
    static constexpr int kCapacity = 2500;

    FrameHistory() { frames.reserve(kCapacity); }
    int Count() const { return int(frames.size()); }
    /// Adds an entry and returns it. The caller must overwrite all of its values, because old entries are reused
    /// without being cleared.
    T& Add() {
        if (Count() < kCapacity) return frames.emplace_back();
        return frames[std::exchange(oldestIndex, (oldestIndex + 1) % frames.size())];
    }
    /// The entry at `index`, where 0 is the oldest.
    const T& operator[](int index) const { return frames[(oldestIndex + size_t(index)) % frames.size()]; }

private:
    std::vector<T> frames;
    size_t oldestIndex = 0;
};

}  // namespace Corvane::KeldarFootball
