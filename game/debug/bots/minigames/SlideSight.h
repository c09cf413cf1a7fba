#pragma once

#include "game/debug/bots/LevelBot.h"

namespace Corvane::KeldarFootball {

/// Knows where a thing will be that slides to and fro across the pitch, once it has watched it turn on both sides.
class SlideSight {
public:
    explicit SlideSight(const Object& thing) : thing(&thing) {}
    /// To be called every frame.
    void Look();
    bool IsSure() const { return turns > 2; }
    /// Its z after so many seconds.
    float At(float seconds) const;

private:
    Ref<const Object> thing;
    float last = 0, speed = 0;
    float low = 0, high = 0;
    int turns = 0;
    bool hasSeen = false;
};

}  // namespace Corvane::KeldarFootball
