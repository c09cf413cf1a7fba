#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class Text;
}

namespace Corvane::KeldarFootball {

/// A gate across a race track. To open it, the runner has to complete objectives, such as taking coins. With each
/// objective, a bar of the gate disappears, and the counters on both posts go up.
class RaceGate : public Component {
public:
    static void Describe(Type<RaceGate>& type);

    /// Closes the gate. `objectiveCount` is the number of objectives needed to open it.
    void Close(int objectiveCount);
    void ShowProgress(int completedObjectives);
    /// Opens the gate. Its counters turn red if `hasRunnerFailed` is true, otherwise green.
    void Open(bool hasRunnerFailed);
    bool IsOpen() const { return isOpen; }

    void OnCreate() override;
    void Update() override;

private:
    Ref<Object> frame;  // the part that sinks
    std::vector<Ref<Object>> bars;
    std::vector<Ref<Text>> counters;
    Vec3 uprightPosition{0};
    int requiredObjectives = 0;
    bool isOpen = false;
    float tiltProgress = 0;  // 0: upright, 1: flat on the ground
};

}  // namespace Corvane::KeldarFootball
