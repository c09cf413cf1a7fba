#pragma once

#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// How many pixels a point of the display has. Phones and tablets measure in points what fingers touch: one is some
/// sixth of a millimetre. 0: no fingers touch this display.
struct DisplayPoint {
    explicit DisplayPoint(World&) {}
    float pixels = 0;
};

/// Keeps its rectangle within what a phone's camera, corners and bars leave of the screen. Its parent fills the screen;
/// below another safe area it fills that one. Whatever is read or touched hangs below one, backdrops don't.
class SafeArea : public Component {
public:
    static void Describe(Type<SafeArea>& type);
    void Fit();

    /// Points of a layout unit at most: a tablet is larger than a phone, but the thumbs on it aren't. 0: no limit.
    float largestUnit = 0;

    void OnCreate() override { Fit(); }
    void OnEnable() override { Fit(); }
    void Update() override { Fit(); }

private:
    Vec4 margins{-1};  // as they were last set
};

}  // namespace Corvane::Engine
