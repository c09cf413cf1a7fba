#pragma once

#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// The number of pixels per display point, or 0 without touch input. Phones and tablets measure touch targets in
/// points, which are about 1/6 mm.
struct DisplayScale {
    explicit DisplayScale(World&) {}
    float pixelsPerPoint = 0;
};

/// Keeps its rectangle clear of a phone's camera, rounded corners and system bars. Its parent must fill the screen.
/// Inside another safe area, it fills its parent. Put all text and controls into a safe area, but not backdrops.
class SafeArea : public Component {
public:
    static void Describe(Type<SafeArea>& type);
    void Fit();

    /// The maximum size of a layout unit, in points, or 0 for no limit. This keeps controls on tablets from becoming
    /// larger than thumbs need.
    float maxUnitSize = 0;

    void OnCreate() override { Fit(); }
    void OnEnable() override { Fit(); }
    void Update() override { Fit(); }

private:
    Vec4 margins{-1};  // the margins that were last set
};

}  // namespace Corvane::Engine
