#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Measures the average distance of referee and assistants from their target positions over two minutes of play, then
/// ends the run. Enabled if the scene's name ends with "officials".
class OfficialsStats : public Component {
public:
    static void Describe(Type<OfficialsStats>&) {}
    void OnStart() override;
    void Update() override;

private:
    double playTime = 0;  // in seconds
    // Sums of the distance from the target position, multiplied by the time spent at that distance.
    double refereeOffset = 0, leftAssistantOffset = 0, rightAssistantOffset = 0;
};

}  // namespace Corvane::KeldarFootball
