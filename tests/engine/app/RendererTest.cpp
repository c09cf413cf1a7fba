#include <gtest/gtest.h>

#include "engine/device/Window.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/Graphic.h"

using namespace Corvane::Engine;

namespace {

/// A small picture, drawn without a display.
class RendererTest : public testing::Test {
protected:
    void SetUp() override {
        world.Use<Content>();
        world.Use<Screen>().size = {320, 180};
        window = Window::Open(world, {"test", {320, 180}, false, true});
        if (!window) GTEST_SKIP() << "nothing to draw with";
        renderer = std::make_unique<Renderer>(world);
        eye = &world.Create("eye").Add<Camera>();
    }

    Model& Place(Vec3 at, Color color, Mesh mesh = Mesh::Box(kOne)) {
        Object& object = world.Create("model");
        object.SetPosition(at);
        auto& model = object.Add<Model>();
        model.mesh = std::make_shared<Mesh>(std::move(mesh));
        model.materials[0].color = color;
        model.materials[0].shading = Shading::Unlit;
        return model;
    }
    std::shared_ptr<Picture> Draw() {
        world.RunFrame();
        renderer->DrawFrame();
        return renderer->Capture();
    }
    static void ExpectColor(const Picture& picture, int x, int y, Color wanted) {
        const Color found = picture.At(x, y);
        EXPECT_NEAR(found.r, wanted.r, 0.02f) << x << ", " << y;
        EXPECT_NEAR(found.g, wanted.g, 0.02f) << x << ", " << y;
        EXPECT_NEAR(found.b, wanted.b, 0.02f) << x << ", " << y;
    }

    World world;
    std::unique_ptr<Window> window;
    std::unique_ptr<Renderer> renderer;
    Camera* eye = nullptr;
    static constexpr Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1};
};

TEST_F(RendererTest, TheWorldIsNotMirrored) {
    Place({2, 0, 10}, kRed);    // right
    Place({0, 2, 10}, kGreen);  // up
    Place({2, 0, 20}, kBlue);   // hidden behind the red one
    const auto picture = Draw();
    const Vec3 right = eye->WorldToScreen({2, 0, 10}), up = eye->WorldToScreen({0, 2, 10});
    EXPECT_GT(right.x, 160);
    ExpectColor(*picture, int(right.x), 180 - int(right.y), kRed);
    ExpectColor(*picture, int(up.x), 180 - int(up.y), kGreen);
}

TEST_F(RendererTest, APictureOnAWallReadsFromLeftToRight) {
    auto flag = std::make_shared<Picture>(2, 1);
    flag->Set(0, 0, kRed);
    flag->Set(1, 0, kBlue);
    Mesh wall = Mesh::Plane({4, 4});
    Model& model = Place({0, 0, 10}, {}, wall);
    model.GetObject().SetRotation(FromEuler({-90, 0, 0}));  // its upper side towards the camera
    model.materials[0].own = flag;
    const auto picture = Draw();
    ExpectColor(*picture, 160 - 20, 90, kRed);
    ExpectColor(*picture, 160 + 20, 90, kBlue);
}

TEST_F(RendererTest, OnlyOutsidesAreSeen) {
    Place({0, 0, 0}, kRed, Mesh::Sphere(5));  // the camera stands inside
    const auto picture = Draw();
    EXPECT_GT(picture->At(160, 90).b, 0.5f) << "the sky shows through";
}

TEST_F(RendererTest, ScreensShowExactColors) {
    Object& canvas = world.Create("canvas");
    canvas.Add<Canvas>().reference = {320, 180};
    Object& panel = world.Create("panel", &canvas);
    panel.AddRect().SetSize({100, 60});
    const Color gold = Color::Hex(0xffb400);
    auto& shape = panel.Add<Panel>();
    shape.style.top = shape.style.middle = shape.style.bottom = gold;
    auto picture = Draw();
    ExpectColor(*picture, 160, 90, gold);
    ExpectColor(*picture, 160 - 48, 90 - 28, gold);
    EXPECT_GT(std::abs(picture->At(160 - 53, 90).b - gold.b), 0.1f);

    // The letter L has its stroke on the left and its foot below.
    shape.SetEnabled(false);
    auto& text = panel.Add<Text>();
    text.size = 100;
    text.wraps = false;
    text.color = kRed;
    text.SetContent("L");
    picture = Draw();
    int left = 0, right = 0, upper = 0, lower = 0;
    const int middle = 160;
    for (int y = 0; y < 180; ++y) {
        for (int x = 0; x < 320; ++x) {
            const Color pixel = picture->At(x, y);
            if (pixel.r < 0.9f || pixel.g > 0.1f || pixel.b > 0.1f) continue;
            (x < middle ? left : right)++;
            (y < 90 ? upper : lower)++;
        }
    }
    EXPECT_GT(left, 2 * right);
    EXPECT_GT(lower, upper);
}

TEST_F(RendererTest, APictureOfOneCameraHasAClearBackground) {
    Place({0, 0, 5}, kGreen);
    const auto picture = renderer->Render(*eye, 64, 64);
    EXPECT_EQ(picture->Size(), Vec2(64, 64));
    ExpectColor(*picture, 32, 32, kGreen);
    EXPECT_EQ(picture->At(2, 2).a, 0);
    EXPECT_EQ(world.Use<Screen>().size, Vec2(320, 180));
}

}  // namespace
