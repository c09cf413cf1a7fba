#pragma once

#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

/// Shows a football: twelve dark patches on a light sphere.
class BallLook : public Component {
public:
    static void Describe(Type<BallLook>& type);
    void OnCreate() override;

private:
    float radius = 0.43f;
    Color leather = Color::Hex(0xfafcff), patches = Color::Hex(0x1c2440);
    Color outline = Core::OutlineColorGame;
};

}  // namespace Corvane::KeldarFootball
