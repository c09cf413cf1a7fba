#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Measures how well the officials of a match keep up with whom they watch, on average over two minutes of play, and
/// ends the run.
class OfficialsSeries : public Component {
public:
    static void Describe(Type<OfficialsSeries>&) {}
    void Update() override;

private:
    double played = 0, main = 0, left = 0, right = 0;  // distances times seconds
};

}  // namespace Corvane::KeldarFootball
