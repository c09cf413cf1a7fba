#pragma once

#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

/// A screen of 1920 by 1080 pixels that tests can fill and touch.
class CanvasFixture : public testing::Test {
protected:
    CanvasFixture() {
        world.GetService<Content>();
        world.GetService<PointerInput>();
        world.GetService<Screen>().size = {1920, 1080};
        canvas = &world.Create("Canvas");
        canvas->Add<Canvas>();
    }

    /// Builds a part of the UI from JSON and shows it.
    Object& Show(std::string_view description) {
        JsonReadContext context("test");
        Object& object = world.Build(*ParseJson(description), canvas, context);
        EXPECT_TRUE(context.errors.empty()) << context.errors.front();
        return object;
    }

    void Touch(TouchPhase phase, Vec2 at, int finger = 0) {
        world.GetService<PointerInput>().SetTouches({{finger, phase, at, {}}});
        world.RunFrame();
    }
    void Tap(Vec2 at) {
        Touch(TouchPhase::Began, at);
        Touch(TouchPhase::Ended, at);
    }
    void Drag(Vec2 from, Vec2 to, bool releases = true) {
        Touch(TouchPhase::Began, from);
        for (int i = 1; i <= 5; ++i) Touch(TouchPhase::Moved, glm::mix(from, to, float(i) / 5));
        if (releases) Touch(TouchPhase::Ended, to);
    }

    World world;
    Object* canvas;
};

}  // namespace Corvane::Engine
