#include "CanvasFixture.h"

using namespace Corvane::Engine;

namespace {

class CanvasTest : public CanvasFixture {
protected:
    Canvas& AddCanvas(CanvasSpace place, Camera* camera = nullptr, int order = 0) {
        Object& object = world.Create("canvas");
        object.SetActive(false);
        auto& added = object.Add<Canvas>();
        added.space = place;
        added.camera = camera;
        added.sortingOrder = order;
        object.SetActive(true);
        return added;
    }
    Camera& AddCamera(Vec3 position = {5, 2, 1}, Quat rotation = YawRotation(70)) {
        Object& object = world.Create("camera");
        object.SetPositionAndRotation(position, rotation);
        return object.Add<Camera>();
    }
    /// Adds a panel, which tests recognise by its width.
    Object& AddPanel(Object& parent, float width, int height = 100) {
        Object& panel = world.Create("panel", &parent);
        panel.AddLayoutRect().SetSize({width, height});
        panel.Add<Panel>();
        return panel;
    }
    /// The widths of all panels in drawing order.
    std::vector<float> Drawn() {
        std::vector<float> widths;
        const auto& paint = world.GetService<CanvasSystem>().PaintCanvases();
        for (const size_t place : world.GetService<CanvasSystem>().DrawOrder()) {
            for (const QuadBatch& quads : paint[place].drawList) widths.push_back(quads.panelSize.x);
        }
        return widths;
    }
    std::string Picked(Vec2 at) {
        const Graphic* graphic = world.GetService<CanvasSystem>().HitTest(at);
        return graphic ? graphic->GetObject().Name() : "";
    }
};

TEST_F(CanvasTest, LayoutFollowsTheScreenWithoutDrawing) {
    Canvas& scaler = *canvas->Get<Canvas>();
    const struct {
        Vec2 screen, layout;
        bool isShown;
    } cases[] = {
        {{1920, 1080}, {1920, 1080}, true},  {{960, 540}, {1920, 1080}, true},
        {{2400, 1080}, {2400, 1080}, false},  // a disabled canvas keeps its layout too
        {{1440, 1080}, {1920, 1440}, true},  {{1080, 1080}, {1920, 1920}, true},
    };
    for (const auto& [screen, layout, isShown] : cases) {
        world.GetService<Screen>().size = screen;
        scaler.SetEnabled(isShown);
        world.RunFrame();
        EXPECT_NEAR(glm::distance(canvas->GetLayoutRect()->Size(), layout), 0, 0.01f) << screen.x;
        EXPECT_NEAR(glm::distance(LocalToScreen(*canvas, layout / 2.0f), screen), 0, 0.01f);
        EXPECT_NEAR(scaler.ScaleFactor(), screen.x / layout.x, 1e-4f);
    }
}

TEST_F(CanvasTest, CameraCanvasesFillTheView) {
    Camera& camera = AddCamera();
    const Object& menu = AddCanvas(CanvasSpace::Camera, &camera).GetObject();
    for (const bool isOrthographic : {true, false}) {
        camera.isOrthographic = isOrthographic;
        camera.fieldOfView = Degrees(2 * std::atan(0.5f));
        camera.GetObject().SetPosition({isOrthographic ? 1 : 2, 3, 4});
        world.RunFrame();
        const auto corners = menu.GetLayoutRect()->WorldCorners();
        EXPECT_NEAR(glm::distance(corners[0], corners[1]), 10, 1e-3f) << "the canvas should be 1080 layout units high";
        EXPECT_NEAR(glm::distance(Vec2(camera.WorldToScreen(corners[0])), Vec2(0)), 0, 0.1f);
        EXPECT_NEAR(glm::distance(Vec2(camera.WorldToScreen(corners[2])), Vec2(1920, 1080)), 0, 0.1f);
        EXPECT_NEAR(glm::dot(corners[0] - camera.GetObject().Position(), camera.GetObject().Forward()), 10, 1e-3f);
    }
}

TEST_F(CanvasTest, PaintingOneCameraDoesNotAffectOthers) {
    Camera &one = AddCamera(), &other = AddCamera();
    AddPanel(AddCanvas(CanvasSpace::Camera, &one).GetObject(), 1);
    const Object& aside = AddCanvas(CanvasSpace::Camera, &other).GetObject();
    AddPanel(AddCanvas(CanvasSpace::World).GetObject(), 3);
    AddPanel(*canvas, 4);
    world.GetService<Screen>().size = {100, 100};
    EXPECT_EQ(world.GetService<CanvasSystem>().PaintCanvases(&one).size(), 2u)
        << "the camera should see its own canvas and the one in the world";
    EXPECT_EQ(aside.GetLayoutRect()->Size(), Vec2(1920, 1080));
    EXPECT_EQ(canvas->GetLayoutRect()->Size(), Vec2(1920, 1080));
}

TEST_F(CanvasTest, DrawsByCanvasThenBySibling) {
    Object& first = AddPanel(*canvas, 1);
    AddPanel(first, 2);
    Object& nested = AddPanel(*canvas, 3);
    AddPanel(nested, 4);
    AddPanel(*canvas, 5);
    AddPanel(AddCanvas(CanvasSpace::Screen, nullptr, -1).GetObject(), 6);
    AddPanel(AddCanvas(CanvasSpace::Camera, &AddCamera(), 9).GetObject(), 7);
    AddPanel(AddCanvas(CanvasSpace::World, nullptr, 10).GetObject(), 8);
    EXPECT_EQ(Drawn(), (std::vector<float>{8, 7, 6, 1, 2, 3, 4, 5}));

    auto& window = nested.Add<Canvas>();
    window.sortingOrder = 1;
    EXPECT_EQ(Drawn(), (std::vector<float>{8, 7, 6, 1, 2, 3, 4, 5}))
        << "a canvas without its own order is drawn with the outer one";
    window.overridesSortingOrder = true;
    EXPECT_EQ(Drawn(), (std::vector<float>{8, 7, 6, 1, 2, 5, 3, 4}));
    window.SetEnabled(false);
    first.SetSiblingIndex(5);
    EXPECT_EQ(Drawn(), (std::vector<float>{8, 7, 6, 5, 1, 2}));
}

TEST_F(CanvasTest, InvisiblePanelsAreNotDrawn) {
    AddPanel(*canvas, 1).GetLayoutRect()->SetPosition({1100, 0});
    AddPanel(*canvas, 400).GetLayoutRect()->SetPosition({1100, 0});  // partly visible
    Object& shaded = AddPanel(*canvas, 2);
    shaded.GetLayoutRect()->SetPosition({0, 600});
    shaded.Get<Panel>()->style.shadowSize = 70;  // only its shadow is visible
    Object& view = world.Create("view", canvas);
    view.AddLayoutRect().SetSize({200, 200});
    view.Add<Clip2D>();
    AddPanel(view, 3).GetLayoutRect()->SetPosition({0, 160});
    AddPanel(view, 4).GetLayoutRect()->SetPosition({0, 140});
    EXPECT_EQ(Drawn(), (std::vector<float>{400, 2, 4}));

    // An object that is nearer to the camera than its canvas leaves the view sooner.
    Object& before = AddCanvas(CanvasSpace::Camera, &AddCamera()).GetObject();
    Object& near = AddPanel(before, 5);
    near.GetLayoutRect()->SetPosition({800, 0});
    EXPECT_EQ(Drawn(), (std::vector<float>{5, 400, 2, 4}));
    near.SetPosition(near.Position() - before.Forward() * 5.0f);
    EXPECT_EQ(Drawn(), (std::vector<float>{400, 2, 4}));
}

TEST_F(CanvasTest, GroupsFadeTheirChildren) {
    Object& outer = AddPanel(*canvas, 10);
    AddPanel(outer, 20).Add<Group>().alpha = 0.5f;
    outer.Add<Group>().alpha = 0.5f;
    const auto& quads = world.GetService<CanvasSystem>().PaintCanvases()[0].drawList;
    EXPECT_FLOAT_EQ(quads[0].vertices[0].color.a, 0.5f);
    EXPECT_FLOAT_EQ(quads[1].vertices[0].color.a, 0.25f);
    outer.Get<Group>()->alpha = 0;
    EXPECT_TRUE(Drawn().empty());
    EXPECT_EQ(Picked({960, 540}), "panel") << "a transparent panel still catches touches";
}

TEST_F(CanvasTest, PicksTheTopmostGraphicThatCatchesTouches) {
    Object& low = Show(R"({"name": "low", "rect": {"size": [400, 400]}, "TouchCatcher": {}})");
    Object& high = Show(R"({"name": "high", "rect": {"size": [100, 100]}, "TouchCatcher": {}})");
    constexpr Vec2 kMiddle{960, 540};
    EXPECT_EQ(Picked(kMiddle), "high");
    EXPECT_EQ(Picked({860, 540}), "low");
    EXPECT_EQ(Picked({10, 10}), "");
    low.SetSiblingIndex(5);
    EXPECT_EQ(Picked(kMiddle), "low");
    low.Add<Group>().receivesPointerEvents = false;  // visible but untouchable
    EXPECT_EQ(Picked(kMiddle), "high");
    high.Add<Canvas>().receivesPointerEvents = false;
    EXPECT_EQ(Picked(kMiddle), "");

    Object& front = AddCanvas(CanvasSpace::Screen, nullptr, 3).GetObject();
    Object& cover = AddPanel(front, 50, 50);
    low.Get<Group>()->receivesPointerEvents = true;
    EXPECT_EQ(Picked(kMiddle), "panel");
    cover.Get<Panel>()->style.radius = 25;
    EXPECT_EQ(Picked(kMiddle + Vec2(22, 22)), "low") << "the panel's rounded corner should not catch touches";
    front.Get<Canvas>()->sortingOrder = -1;
    EXPECT_EQ(Picked(kMiddle), "low");
}

TEST_F(CanvasTest, RotatedAndMirroredPanelsAreHitWhereTheyAreDrawn) {
    Camera& camera = AddCamera();
    Object& inWorld = AddCanvas(CanvasSpace::World, &camera).GetObject();
    inWorld.SetPositionAndRotation(camera.GetObject().Position() + camera.GetObject().Forward() * 9.0f,
                                   YawRotation(100));
    inWorld.SetLocalScale(Vec3(0.01f));
    for (Object* parent : {canvas, &AddCanvas(CanvasSpace::Camera, &camera).GetObject(), &inWorld}) {
        for (const Vec3 turn : {Vec3(0), Vec3(0, 0, 30), Vec3(0, 50, 0), Vec3(40, 20, 160)}) {
            for (const Vec3 scale : {Vec3(1), Vec3(-1, 1, 1), Vec3(0.5f, -2, 1)}) {
                Object& panel = AddPanel(*parent, 200);
                panel.GetLayoutRect()->SetPosition({30, 40});
                panel.SetLocalRotation(FromEuler(turn));
                panel.SetLocalScale(scale);
                const Vec2 point(95, -45);
                const Vec2 shown = LocalToScreen(panel, point);
                EXPECT_NEAR(glm::distance(ScreenToLocal(panel, shown), point), 0, 0.1f) << turn.z << " " << scale.x;
                EXPECT_EQ(Picked(shown), "panel");
                panel.SetActive(false);
            }
        }
    }
    inWorld.AddLayoutRect().SetSize(Vec2(1e6f));
    for (const float distance : {9.0f, -9.0f}) {
        inWorld.SetPosition(camera.GetObject().Position() + camera.GetObject().Forward() * distance);
        EXPECT_EQ(RectContains(inWorld, {960, 540}), distance > 0) << "a canvas behind the camera cannot be touched";
    }
}

TEST_F(CanvasTest, SoftEdgesApplyToNestedClips) {
    Show(R"({"name": "list", "rect": {"size": [200, 200]}, "Clip2D": {"fadeAbove": 40}, "children": [
        {"name": "frame", "rect": {"size": [100, 160]}, "Clip2D": {}, "children": [
            {"name": "picture", "rect": {"size": [4000, 4000]}, "Panel": {}}]}]})");
    const ClipPlanes planes = *world.GetService<CanvasSystem>().PaintCanvases()[0].drawList[0].clipPlanes;
    const auto share = [&](float y) {
        const Vec4 at(960, 540 + y, 0, 1);
        return std::min(glm::dot(planes[4], at), glm::dot(planes[5], at));
    };
    EXPECT_NEAR(share(70), 0.75f, 0.01f) << "30 below the edge of the list";
    EXPECT_GE(share(50), 1);
    EXPECT_GE(share(-80), 1) << "the lower edge is hard";
}

TEST_F(CanvasTest, ClippedPartsAreNeitherDrawnNorTouched) {
    // Two nested clips, and a sheet that covers everything.
    Object& outer = Show(R"({"name": "outer", "rect": {"size": [200, 200]}, "Clip2D": {}, "children": [
        {"name": "inner", "rect": {"at": [80, 0], "size": [100, 100]}, "Clip2D": {}, "children": [
            {"name": "sheet", "rect": {"size": [4000, 4000]}, "Panel": {}}]}]})");
    Object& inner = *outer.Find("inner");
    const auto turn = [](float degrees) { return FromEuler({0, 0, degrees}); };
    const struct {
        const char* name;
        Quat rotation, innerRotation;
        Vec3 scale;
        std::vector<Vec2> inside, outside;  // relative to the centre
    } cases[] = {
        {"straight", turn(0), turn(0), Vec3(1), {{35, 0}, {95, 45}}, {{25, 0}, {105, 0}, {60, 55}}},
        {"a quarter round", turn(90), turn(0), Vec3(1), {{0, 35}, {45, 95}}, {{0, 25}, {0, 105}, {55, 60}}},
        {"mirrored", turn(0), turn(0), Vec3(-1, 1, 1), {{-35, 0}, {-95, 45}}, {{-25, 0}, {-105, 0}, {35, 0}}},
        {"leaning", turn(0), turn(45), Vec3(1), {{80, 65}, {15, 0}}, {{45, 45}, {5, 0}}},
    };
    for (const auto& [name, rotation, innerRotation, scale, inside, outside] : cases) {
        outer.SetLocalRotation(rotation);
        outer.SetLocalScale(scale);
        inner.SetLocalRotation(innerRotation);
        const auto planes = *world.GetService<CanvasSystem>().PaintCanvases()[0].drawList[0].clipPlanes;
        for (const bool isInside : {true, false}) {
            for (const Vec2 point : isInside ? inside : outside) {
                const Vec2 at = Vec2(960, 540) + point;
                const auto admits = [&](Vec4 plane) { return glm::dot(plane, Vec4(at, 0, 1)) >= 0; };
                EXPECT_EQ(std::ranges::all_of(planes, admits), isInside) << name << " " << point.x << " " << point.y;
                EXPECT_EQ(Picked(at), isInside ? "sheet" : "") << name << " " << point.x << " " << point.y;
            }
        }
    }
}

}  // namespace
