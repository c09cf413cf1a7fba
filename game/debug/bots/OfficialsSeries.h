#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Enabled by "officials" in the scene's name. Measures the officials' average distance from their target positions
/// over two minutes of play, then ends the run.
class OfficialsSeries : public Component {
public:
    static void Describe(Type<OfficialsSeries>&) {}
    void OnStart() override;
    void Update() override;

private:
    double played = 0, main = 0, left = 0, right = 0;  // seconds; distances from the target positions, times seconds
};

}  // namespace Corvane::KeldarFootball
