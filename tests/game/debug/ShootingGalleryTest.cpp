#include <gtest/gtest.h>

#include "engine/content/Content.h"
#include "engine/device/Input.h"
#include "game/debug/ShootingGallery.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {

/// A person at the gallery.
class ShootingGalleryTest : public testing::Test {
protected:
    ShootingGalleryTest() {
        world.isWatched = true;
        const auto load = world.scenes.Load("shots");
        while (!load->IsDone()) world.RunFrame();
        gallery = world.FindFirst<ShootingGallery>();
        gallery->Ended.Subscribe<&ShootingGalleryTest::Count>(this);
        Run(0.3f);
    }
    ~ShootingGalleryTest() override { gallery->Ended.Unsubscribe(this); }
    void Count(const Shot& shot) { shots.push_back(shot); }
    void Run(float seconds) {
        for (int i = 0; i < int(seconds * 60); ++i) world.RunFrame();
    }
    void Press(Key key) {
        for (const bool down : {true, false}) {
            InputFrame frame;
            frame.keys.emplace_back(key, down);
            input.Feed(frame);
            world.RunFrame();
        }
    }
    void Touch(Vec3 place) {
        const Vec2 point(Camera::Main(world)->WorldToScreen(place));
        for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            InputFrame frame;
            frame.touches.push_back({.phase = phase, .position = point});
            input.Feed(frame);
            world.RunFrame();
        }
    }

    World world;
    Content& content = world.Use<Content>();
    Input& input = world.Use<Input>();
    ShootingGallery* gallery;
    std::vector<Shot> shots;
};

TEST_F(ShootingGalleryTest, ShootsWhereItIsTouched) {
    Touch({76, 0, 6});
    const BallController& ball = *BallController::Instance();
    EXPECT_LT(glm::distance(Flat(ball.Position()), Vec3(76, 0, 6)), 1.5f) << "the shooter stands there";
    Run(0.3f);
    Touch({100, 2, 0});
    Run(3);
    ASSERT_EQ(shots.size(), 1u);
    EXPECT_EQ(shots[0].result, ShotResult::Caught);
    EXPECT_NEAR(shots[0].distance, 24, 0.5f);
    Run(4);
    ASSERT_TRUE(ball.HasOwner());
    EXPECT_EQ(ball.Owner()->Type(), FieldObjectType::FieldPlayer) << "the keeper has sent it back";
}

TEST_F(ShootingGalleryTest, APersonKeepsInPenalties) {
    Press(Key::P);
    const auto savesTo = [&](std::string_view side, auto choose) {
        shots.clear();
        for (int i = 0; i < 30 * 60 && shots.size() < 4; ++i) {
            world.RunFrame();
            if (gallery->IsShooting()) choose();
        }
        EXPECT_EQ(shots.size(), 4u);
        return std::ranges::count_if(shots,
                                     [&](const Shot& shot) { return shot.save.find(side) != std::string::npos; });
    };
    // Some come straight at him. Left and right are the screen's, which faces him.
    const auto pressLeft = [&] { Press(Key::Left); };
    const auto touchRight = [&] { Touch({100, 2, -6}); };
    EXPECT_GE(savesTo("Right", pressLeft), 2);
    EXPECT_EQ(savesTo("Left", pressLeft), 0);
    EXPECT_GE(savesTo("Left", touchRight), 2);
    EXPECT_EQ(savesTo("Right", touchRight), 0);
}

}  // namespace

}  // namespace Corvane::KeldarFootball
