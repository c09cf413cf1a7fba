#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Text;
}

namespace Corvane::KeldarFootball {

/// A gate across a track, with a counter on each post. A bar disappears with each step of the runner's task. Once the
/// gate opens, it tips over and sinks into the ground.
class RaceGate : public Component {
public:
    static void Describe(Type<RaceGate>& type);

    /// Closes the gate and restores its bars. `count` is the number of steps that open it again.
    void Close(int count);
    void ShowProgress(int taken);
    /// Opens the gate. Its counters turn red if `failed` is true, otherwise green.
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
