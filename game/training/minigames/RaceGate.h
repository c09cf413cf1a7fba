#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Text;
}

namespace Corvane::KeldarFootball {

/// A gate across a track, with a counter on each post. Its bars disappear one by one as the runner completes his task.
/// Once the gate opens, it tips over and sinks into the ground.
class RaceGate : public Component {
public:
    static void Describe(Type<RaceGate>& type);

    /// Closes the gate and restores its bars. `count` is the number of steps until it opens.
    void Close(int count);
    void ShowProgress(int taken);
    /// Opens the gate. Its counters turn green, or red if the runner has failed. Does nothing if the gate is already
    /// open.
    void Open(bool failed);
    bool IsOpen() const { return isOpen; }

    void OnCreate() override;
    void Update() override;

private:
    Ref<Object> frame;  // the part that sinks
    std::vector<Ref<Object>> bars;
    std::vector<Ref<Text>> counters;
    Vec3 uprightPosition{0};
    int requiredCount = 0;
    bool isOpen = false;
    float tiltProgress = 0;  // 0: upright, 1: flat on the ground
};

}  // namespace Corvane::KeldarFootball
