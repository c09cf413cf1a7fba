#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Measures the officials' average distance from their target positions over two minutes of play, then ends the run.
/// Enabled by "officials" in the scene's name.
class OfficialsSeries : public Component {
public:
    static void Describe(Type<OfficialsSeries>&) {}
    void OnStart() override;
    void Update() override;

private:
    double playTime = 0, refereeOffset = 0, leftAssistantOffset = 0,
           rightAssistantOffset = 0;  // in seconds; distances from the target positions times seconds
};

}  // namespace Corvane::KeldarFootball
