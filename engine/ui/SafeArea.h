#pragma once

#include "engine/scene/Component.h"

namespace Corvane::Engine {

/// Keeps its rectangle within what a phone's camera, corners and bars leave of the screen. Its parent fills the screen;
/// below another safe area it fills that one. Whatever is read or touched hangs below one, backdrops don't.
class SafeArea : public Component {
public:
    static void Describe(Type<SafeArea>& type);
    void Fit();

    void OnCreate() override { Fit(); }
    void OnEnable() override { Fit(); }
    void Update() override { Fit(); }

private:
    Vec4 covered{-1};  // as it was last seen
};

}  // namespace Corvane::Engine
