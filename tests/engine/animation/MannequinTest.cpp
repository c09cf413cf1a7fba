
#include <gtest/gtest.h>

#include "engine/animation/Animator.h"
#include "engine/content/Content.h"

using namespace Corvane::Engine;

namespace {

TEST(MannequinTest, FollowsSpeedAndTriggers) {
    World world;
    world.GetService<Content>();
    JsonReadContext context("test");
    Object& body = world.Build(
        *ParseJson(R"({ "name": "body", "Animator": { "machine": "machines/mannequin", "appliesRootMotion": true } })"),
        nullptr, context);
    for (const std::string& problem : context.errors) ADD_FAILURE() << problem;
    Animator& animator = *body.Get<Animator>();
    const auto run = [&](float seconds) {
        const Vec3 start = body.Position();
        for (int i = 0; i < int(seconds * 60); ++i) world.RunFrame();
        return glm::distance(body.Position(), start) / seconds;
    };

    EXPECT_EQ(run(1), 0);
    for (const auto& [speed, state] : {std::pair(3.0f, "walk"), std::pair(9.0f, "run"), std::pair(3.5f, "walk")}) {
        animator.SetFloat("speed", speed);
        run(0.5f);
        EXPECT_TRUE(animator.IsInState(state)) << speed;
        EXPECT_NEAR(run(1), speed, 0.02f);
    }
    animator.SetTrigger("fall");
    run(1);
    EXPECT_TRUE(animator.IsInState("fall"));
    animator.SetFloat("speed", 0);
    run(3);
    for (const char* action : {"jump", "wave"}) {
        EXPECT_TRUE(animator.IsInState("stand")) << "before " << action;
        animator.SetTrigger(action);
        run(0.5f);
        EXPECT_TRUE(animator.IsInState(action));
        run(2);
    }
    EXPECT_TRUE(animator.IsInState("stand"));
}

}  // namespace
