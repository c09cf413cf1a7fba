#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "game/match/crew/GestureHint.h"

namespace Corvane::KeldarFootball {

namespace {

class HandTest : public testing::Test {
protected:
    HandTest() {
        world.GetService<Content>();
        Object& eye = world.Create("Camera");
        eye.Add<Camera>();
        eye.SetPosition({0, 10, -20});
        Object& object = *world.Spawn("match/hand");
        crew = object.Get<GestureHint>();
        hand = object.Get<TutorialHand>();
        picture = object.FindDescendant("Picture");
        trail = object.GetInChildren<Line>();
        world.clock.timeScale = 0;  // the hand pauses the game
    }
    void Run(float seconds) {
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) world.RunFrame();
    }
    float Scale() const { return picture->LocalScale().x; }
    float Opacity() const { return picture->Get<Image>()->color.a; }
    bool IsSeen() const { return picture->Get<Image>()->IsEnabled(); }

    World world;
    GestureHint* crew;
    TutorialHand* hand;
    Object* picture;
    Line* trail;
};

TEST_F(HandTest, PressesAndReleasesWhileTheGameIsPaused) {
    struct Case {
        HandState state;
        float seconds, scale;
    };
    const Case cases[] = {{HandState::Tap, 0.4f, 0.8f},        {HandState::Tap, 0.8f, 1},
                          {HandState::Tap, 1.2f, 0.8f},        {HandState::TapAndHold, 3.4f, 0.8f},
                          {HandState::TapAndHold, 3.8f, 1},    {HandState::TapAndHold, 4.3f, 1},
                          {HandState::TapAndHold, 4.7f, 0.8f}, {HandState::Swipe, 0.4f, 0.8f}};
    for (const auto& [state, seconds, scale] : cases) {
        hand->Setup({.state = state, .from = {0, 0, 0}, .to = {5, 0, 0}});
        EXPECT_TRUE(IsSeen());
        Run(seconds);
        EXPECT_NEAR(Scale(), scale, 0.01f) << EnumName(state) << " after " << seconds;
    }
}

TEST_F(HandTest, SwipeTakesAThirdOfASecondAndRepeats) {
    hand->Setup({.state = HandState::Swipe, .from = {-100, 0, 0}, .to = {300, 50, 0}, .isWorldPos = false});
    Run(0.4f + 0.2f);
    EXPECT_FALSE(trail->points.empty());
    EXPECT_GT(picture->LocalPosition().x, -100);
    hand->SetPaused(true);
    const Vec3 there = picture->LocalPosition();
    Run(2);
    EXPECT_FALSE(IsSeen());
    hand->SetPaused(false);
    EXPECT_EQ(picture->LocalPosition(), there) << "the hand should continue from its previous position";
    Run(0.15f);
    EXPECT_NEAR(picture->LocalPosition().x, 300, 0.1f);
    Run(0.5f);
    EXPECT_TRUE(trail->points.empty());
    Run(1.5f);
    EXPECT_NEAR(picture->LocalPosition().x, -100, 1);
}

TEST_F(HandTest, DisappearsWhileThePlayerSwipes) {
    hand->Setup({.state = HandState::Swipe, .from = {0, 0, 0}, .to = {5, 0, 0}});
    Run(0.5f);
    EXPECT_GT(Opacity(), 0);
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        world.GetService<Input>().QueueEvents({.touches = {{.phase = phase, .position = {100, 100}}}});
        Run(1);
        EXPECT_EQ(Opacity(), 0);
    }
    Run(1);
    EXPECT_GT(Opacity(), 0) << "the hand should reappear, because the player hasn't made the gesture yet";
}

TEST_F(HandTest, PointsAtTheGivenPosition) {
    const Vec3 ball{4, 0.4f, 3};
    EXPECT_TRUE(crew->ShowGestureHint(false, ball, ball));
    Run(0.1f);
    const Camera& eye = *Camera::Main(world);
    const Vec2 shown = LocalToScreen(*picture, Vec2(0)), meant(eye.WorldToScreen(ball));
    EXPECT_LT(glm::distance(shown, meant), 2);
    crew->OnPauseChanged(true);
    EXPECT_FALSE(IsSeen());
    crew->OnPauseChanged(false);
    crew->HideGestureHint();
    EXPECT_FALSE(IsSeen());
}

TEST_F(HandTest, StaysOnItsButtonWhenTheDisplayIsResized) {
    const Vec2 phone{2400, 1080}, tablet{1920, 1440}, fromCorner{-300, 200};
    world.GetService<Screen>().size = phone;
    Run(0.1f);
    hand->Setup(
        {.state = HandState::Tap, .from = Vec3(phone * Vec2(0.5f, -0.5f) + fromCorner, 0), .isWorldPos = false});
    world.GetService<Screen>().size = tablet;
    Run(0.1f);
    EXPECT_LT(glm::distance(LocalToScreen(*picture, Vec2(0)), Vec2(tablet.x, 0) + fromCorner), 1);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
