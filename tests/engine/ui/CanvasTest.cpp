#include "CanvasFixture.h"

using namespace Corvane::Engine;

namespace {

using CanvasTest = CanvasFixture;

TEST_F(CanvasTest, LayoutFollowsTheScreenAtOnce) {
    const Rect& rect = *canvas->GetRect();
    EXPECT_EQ(rect.Size(), Vec2(1920, 1080));
    world.Use<Screen>().size = {960, 540};
    canvas->Get<Canvas>()->Fit();
    EXPECT_NEAR(rect.Size().x, 1920, 0.1f);
    EXPECT_NEAR(canvas->Get<Canvas>()->ScaleFactor(), 0.5f, 1e-4f);
    world.Use<Screen>().size = {2400, 1080};
    canvas->Get<Canvas>()->match = 1;  // keeps the height
    canvas->Get<Canvas>()->Fit();
    EXPECT_NEAR(rect.Size().y, 1080, 0.1f);
    EXPECT_NEAR(rect.Size().x, 2400, 0.1f);
}

TEST_F(CanvasTest, TheTopmostGraphicThatCatchesIsFound) {
    Object& low = Show(R"({"name": "low", "rect": {"size": [400, 400]}, "TouchCatcher": {}})");
    Object& high = Show(R"({"name": "high", "rect": {"size": [100, 100]}, "TouchCatcher": {}})");
    auto& canvases = world.Use<Canvases>();
    const auto found = [&](Vec2 at) {
        const Graphic* graphic = canvases.Pick(at);
        return graphic ? graphic->GetObject().Name() : "";
    };
    EXPECT_EQ(found({960, 540}), "high");
    EXPECT_EQ(found({860, 540}), "low");
    EXPECT_EQ(found({10, 10}), "");
    low.SetSiblingIndex(5);
    EXPECT_EQ(found({960, 540}), "low");
    low.Add<Group>().catchesPointer = false;  // visible but untouchable
    EXPECT_EQ(found({960, 540}), "high");
    high.Add<Canvas>().SetEnabled(false);
    EXPECT_EQ(found({960, 540}), "");

    Object& front = world.Create("front");
    front.Add<Canvas>().sortingOrder = 3;
    Object& cover = world.Create("cover", &front);
    cover.AddRect().SetSize({50, 50});
    cover.Add<TouchCatcher>();
    low.Get<Group>()->catchesPointer = true;
    EXPECT_EQ(found({960, 540}), "cover");
    front.Get<Canvas>()->sortingOrder = -1;
    EXPECT_EQ(found({960, 540}), "low");
}

TEST_F(CanvasTest, WhatIsClippedCannotBeTouched) {
    Show(R"({"name": "view", "rect": {"size": [200, 200]}, "Clip2D": {}, "children": [
        {"name": "long", "rect": {"size": [1000, 50]}, "TouchCatcher": {}}]})");
    auto& canvases = world.Use<Canvases>();
    EXPECT_NE(canvases.Pick({960 + 90, 540}), nullptr);
    EXPECT_EQ(canvases.Pick({960 + 110, 540}), nullptr);
}

TEST_F(CanvasTest, ACameraCanvasFillsItsView) {
    Object& eye = world.Create("eye");
    eye.SetPlace({5, 2, 1}, AroundY(70));
    Camera& camera = eye.Add<Camera>();
    Object& menu = world.Create("menu");
    menu.SetActive(false);
    auto& screen = menu.Add<Canvas>();
    screen.place = CanvasPlace::Camera;
    screen.camera = &camera;
    menu.SetActive(true);
    const Vec2 corner = menu.GetRect()->Local().min;
    EXPECT_NEAR(glm::distance(RectToScreen(menu, corner), Vec2(0)), 0, 0.5f);
    EXPECT_NEAR(glm::distance(ScreenToRect(menu, {1920, 1080}), -corner), 0, 0.5f);
}

// ---- Texts ----

TEST_F(CanvasTest, TextsBreakAndFit) {
    auto& text = *Show(R"({"name": "t", "rect": {"size": [300, 100]}, "Text": {"size": 40, "text": "One two three four five six"}})").Get<Text>();
    EXPECT_GE(text.CountLines(), 2);
    const float height = text.PreferredHeight();
    text.SetContent("One\ntwo\nthree");
    EXPECT_EQ(text.CountLines(), 3);
    text.SetContent("Incomprehensibilities of all kinds");
    text.GetObject().GetRect()->SetSize({100, 400});
    EXPECT_GT(text.CountLines(), 4) << "a word that is too long is cut";
    text.GetObject().GetRect()->SetSize({300, 60});
    text.fitsBest = true;
    EXPECT_LT(text.FittedSize(), 40);
    EXPECT_GT(text.FittedSize(), 12);
    EXPECT_GT(height, 70);
}

TEST_F(CanvasTest, TagsChangeLettersAndNeverShow) {
    const struct {
        const char* text;
        size_t letters;
        bool isPlain;
    } cases[] = {
        {"<b>ab</b>c", 3, false},           {"<size=80>a</size>b", 2, false}, {"<color=red>a</color><color=#00ff0080>b</color>", 2, false},
        {"<b>ab</b>", 9, true},             {"a < b > c", 9, false},          {"<blink>a</blink>", 16, false},
        {"<color=nocolour>a", 17, false},   {"</b>a", 5, false},
    };
    for (const auto& [content, letters, isPlain] : cases) {
        TextLayout layout;
        LayOut({.text = content, .isPlain = isPlain}, layout);
        EXPECT_EQ(layout.letters.size(), letters) << content;
    }
    TextLayout small, large;
    LayOut({.text = "ab"}, small);
    LayOut({.text = "a<size=64>b</size>"}, large);
    EXPECT_GT(large.size.x, small.size.x);
    EXPECT_GT(large.size.y, small.size.y);
}

TEST_F(CanvasTest, AnUnchangedScreenPaintsTheSame) {
    Show(R"({"name": "p", "rect": {"size": [300, 100]}, "Panel": {}, "children": [{"name": "t", "rect": {"anchor": "fill"}, "Text": {"text": "Hi <b>you</b>"}}]})");
    auto& canvases = world.Use<Canvases>();
    const auto& paint = canvases.Paint();
    ASSERT_EQ(paint.size(), 1u);
    ASSERT_EQ(paint[0].quads.size(), 3u) << "a panel and letters of two fonts";
    EXPECT_EQ(paint[0].quads[1].glyphs.size(), 2u);
    EXPECT_EQ(paint[0].quads[2].vertices.size(), 12u);
    EXPECT_EQ(canvases.Paint()[0].quads.size(), 3u);
}

}  // namespace
