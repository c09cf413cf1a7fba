#pragma once

#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Stores the number of pixels per point, or 0 without touch input. Points (about 1/6 mm) are the unit for the physical
/// size of touch targets.
struct DisplayScale {
    explicit DisplayScale(World&) {}
    float pixelsPerPoint = 0;
};

/// Fits its object into the safe area of the screen, which excludes the phone's camera, rounded corners and system
/// bars. The parent must fill the screen. Put all text and controls into a safe area, but not backgrounds.
class SafeArea : public Component {
public:
    static void Describe(Type<SafeArea>& type);
    void Fit();

    /// The maximum size of a layout unit in points, or 0 for no limit. Keeps controls from becoming too large on
    /// tablets.
    float maxUnitSize = 0;

    void OnCreate() override { Fit(); }
    void OnEnable() override { Fit(); }
    void Update() override { Fit(); }

private:
    Vec4 margins{-1};  // the margins that were last set
};

}  // namespace Corvane::Engine
