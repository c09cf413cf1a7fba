#pragma once

#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// The number of pixels per point, or 0 without touch input. The size of touch targets is measured in points, which are
/// about 1/6 mm.
struct DisplayScale {
    explicit DisplayScale(World&) {}
    float pixelsPerPoint = 0;
};

/// Fits its rectangle into the part of the screen that isn't covered by a phone's camera, rounded corners or system
/// bars. Its parent must fill the screen. Put all text and controls into a safe area, but not backgrounds.
class SafeArea : public Component {
public:
    static void Describe(Type<SafeArea>& type);
    void Fit();

    /// The maximum size of a layout unit in points, or 0 for no limit. Prevents controls on tablets from being larger
    /// than necessary.
    float maxUnitSize = 0;

    void OnCreate() override { Fit(); }
    void OnEnable() override { Fit(); }
    void Update() override { Fit(); }

private:
    Vec4 margins{-1};  // the margins that were last set
};

}  // namespace Corvane::Engine
