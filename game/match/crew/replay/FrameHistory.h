#pragma once

#include <utility>
#include <vector>

namespace Corvane::KeldarFootball {

/// A ring buffer with one T for each of the last 2500 frames, which are 42 seconds.
template <class T>
class FrameHistory {
public:
    static constexpr int kMost = 2500;

    FrameHistory() { frames.reserve(kMost); }
    int Count() const { return int(frames.size()); }
    /// Adds an entry for a new frame, to be filled in. Once all are used, this is the oldest one with its old contents.
    T& Add() {
        if (Count() < kMost) return frames.emplace_back();
        return frames[std::exchange(oldest, (oldest + 1) % frames.size())];
    }
    /// 0 is the oldest entry.
    const T& operator[](int index) const { return frames[(oldest + size_t(index)) % frames.size()]; }

private:
    std::vector<T> frames;
    size_t oldest = 0;
};

}  // namespace Corvane::KeldarFootball
