#pragma once

#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Pixels per point of the display. Phones and tablets measure touch targets in points of about 1/6 mm. 0 without touch
/// input.
struct DisplayPoint {
    explicit DisplayPoint(World&) {}
    float pixels = 0;
};

/// Keeps its rectangle clear of a phone's camera, rounded corners and system bars. Its parent must fill the screen.
/// Inside another safe area, it fills that area. Everything that is read or touched belongs in a safe area, but
/// backdrops don't.
class SafeArea : public Component {
public:
    static void Describe(Type<SafeArea>& type);
    void Fit();

    /// The largest layout unit in points. A tablet is larger than a phone, but the thumbs on it aren't. 0: no limit.
    float largestUnit = 0;

    void OnCreate() override { Fit(); }
    void OnEnable() override { Fit(); }
    void Update() override { Fit(); }

private:
    Vec4 margins{-1};  // the margins that were last set
};

}  // namespace Corvane::Engine
