#include "engine/base/Random.h"

#include <bit>

namespace Corvane::Engine {

void Random::Seed(uint64_t seed) {
    for (uint32_t& word : state) {  // SplitMix64, so that similar seeds produce unrelated numbers
        seed += 0x9E3779B97F4A7C15u;
        uint64_t mixed = seed;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
        word = uint32_t(mixed >> 32);
    }
}

uint32_t Random::NextUint32() {  // xoshiro128**
    const uint32_t result = std::rotl(state[1] * 5, 7) * 9;
    const uint32_t shifted = state[1] << 9;
    state[2] ^= state[0];
    state[3] ^= state[1];
    state[1] ^= state[2];
    state[0] ^= state[3];
    state[2] ^= shifted;
    state[3] = std::rotl(state[3], 11);
    return result;
}

int Random::Range(int low, int high) {
    if (high <= low) return low;
    const uint64_t span = uint64_t(int64_t(high) - low);
    return int(low + int64_t(NextUint32() * span >> 32));
}

float Random::Range(float low, float high) {
    constexpr double kLargest = (1 << 24) - 1;
    return float(low + (double(high) - low) * ((NextUint32() >> 8) / kLargest));
}

}  // namespace Corvane::Engine
