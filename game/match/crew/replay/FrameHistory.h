#pragma once

#include <utility>
#include <vector>

namespace Corvane::KeldarFootball {

/// A ring buffer with one entry for each of the last 2500 frames (42 seconds).
template <class T>
class FrameHistory {
public:
    static constexpr int kCapacity = 2500;

    FrameHistory() { frames.reserve(kCapacity); }
    int Count() const { return int(frames.size()); }
    /// Returns the entry for a new frame, to be filled in by the caller. If the buffer is full, this is the oldest
    /// entry, with its old content.
    T& Add() {
        if (Count() < kCapacity) return frames.emplace_back();
        return frames[std::exchange(oldest, (oldest + 1) % frames.size())];
    }
    /// Returns the entry at `index`. 0 is the oldest.
    const T& operator[](int index) const { return frames[(oldest + size_t(index)) % frames.size()]; }

private:
    std::vector<T> frames;
    size_t oldest = 0;
};

}  // namespace Corvane::KeldarFootball
