#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Measures the average distance of the referee and the assistants from their target positions over two minutes of
/// play, then quits the game. Enabled if the scene's name ends with "officials".
class OfficialsStats : public Component {
public:
    static void Describe(Type<OfficialsStats>&) {}
    void OnStart() override;
    void Update() override;

private:
    double playTime = 0;  // in seconds
    // Distances from the target positions, integrated over time.
    double refereeOffset = 0, leftAssistantOffset = 0, rightAssistantOffset = 0;
};

}  // namespace Corvane::KeldarFootball
