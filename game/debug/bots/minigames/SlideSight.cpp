#include "game/debug/bots/minigames/SlideSight.h"

namespace Corvane::KeldarFootball {

void SlideSight::Look() {
    const float now = thing->Position().z, dt = thing->GetWorld().clock.Delta();
    if (dt <= 0) return;
    if (std::exchange(hasSeen, true)) {
        const float before = std::exchange(speed, (now - last) / dt);
        if (before * speed < 0) {
            ++turns;
            (speed > 0 ? low : high) = last;
        }
    }
    last = now;
}

/// As if it went on for ever, folded back between its ends.
float SlideSight::At(float seconds) const {
    const float way = high - low;
    if (!IsSure() || way <= 0) return last + speed * seconds;
    const float unfolded = std::fmod(last - low + speed * seconds, 2 * way);
    const float along = unfolded < 0 ? unfolded + 2 * way : unfolded;
    return low + (along > way ? 2 * way - along : along);
}

}  // namespace Corvane::KeldarFootball
