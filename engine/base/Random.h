#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <utility>

namespace Corvane::Engine {

/// The game's random number generator. The same seed produces the same sequence on every machine. Don't call it twice
/// in the arguments of one function call, because their evaluation order depends on the compiler.
class Random {
public:
    using State = std::array<uint32_t, 4>;

    explicit Random(uint64_t seed = 1) { Seed(seed); }

    void Seed(uint64_t seed);
    State GetState() const { return state; }
    void SetState(const State& savedState) { state = savedState; }

    uint32_t NextUint32();
    /// A random integer from `low` (inclusive) to `high` (exclusive), or `low` if that range is empty.
    int Range(int low, int high);
    /// A random number from `low` to `high`, inclusive.
    float Range(float low, float high);
    /// A random number from 0 to 1, inclusive.
    float NextFloat() { return Range(0.0f, 1.0f); }

    template <class T>
    void Shuffle(std::span<T> items) {
        for (int i = int(items.size()) - 1; i > 0; --i) std::swap(items[i], items[Range(0, i + 1)]);
    }

private:
    State state;
};

}  // namespace Corvane::Engine
