#include <nlohmann/json.hpp>

#include "engine/scene/World.h"
#include "tests/engine/animation/AnimationFixture.h"

using namespace Corvane::Engine;

namespace {

/// Moves forward by "far" and turns by "angle" while the right foot stays on the ground in the middle half of the clip.
constexpr const char* kStep = R"({
    "parameters": { "far": 1, "angle": 0 },
    "states": [ { "name": "right", "clip": "step" }, { "name": "left", "clip": "step", "isMirrored": true } ],
    "clips": [ {
        "name": "step", "length": 1, "rootForward": { "linear": [[0, 0], [1, 1]] }, "forwardParameter": "far",
        "rootTurn": { "linear": [[0, 0], [1, 1]] }, "turnParameter": "angle", "isMotionAlongHeading": true,
        "keys": [
            { "time": 0, "rightFoot": [0.2, 0.5, -0.5], "leftFoot": [-0.2, 0.2, 0] },
            { "time": 0.25, "rightFoot": [0.2, 0.2, 0.6, 0, 10, 0], "planted": "Right" },
            { "time": 0.5 },
            { "time": 0.75, "planted": "None" },
            { "time": 1, "rightFoot": [0.2, 0.5, 0] }
        ]
    } ]
})";

TEST(PlantedFeetTest, StayInPlaceWhileTheBodyMoves) {
    for (const auto& [state, foot] : {std::pair("right", &Pose::rightFoot), std::pair("left", &Pose::leftFoot)}) {
        for (const float angle : {0.0f, 80.0f, -150.0f}) {
            StateMachine machine(MakeTable(kStep));
            machine.SetParameter(HashName("far"), 2);
            machine.SetParameter(HashName("angle"), angle);
            machine.Play(HashName(state));
            RootMotion body;
            Pose::Limb ground;
            Vec3 last{0};
            for (int i = 0; i < 100; ++i) {
                body = body.Then(machine.Step(0.01f));
                const Pose::Limb seen = machine.GetPose().*foot;
                const RootMotion now = body.Then({seen.position, seen.rotation.y});
                if (i == 25) ground = {now.translation, {0, now.yaw, 0}};
                if (i >= 25 && i < 75) {
                    EXPECT_LT(glm::distance(now.translation, ground.position), 0.01f)
                        << state << " " << angle << " " << i;
                    EXPECT_NEAR(now.yaw, ground.rotation.y, 0.1f);
                }
                EXPECT_LT(glm::distance(now.translation, i > 0 ? last : now.translation), 0.25f) << "jumps at " << i;
                last = now.translation;
            }
            EXPECT_NEAR(body.yaw, angle, 0.1f);
        }
    }
}

TEST(PlantedFeetTest, MachinesCanExtendOthers) {
    World world;
    const std::map<std::string, Json, std::less<>> content{{"base", *ParseJson(kStep)}, {"more", *ParseJson(R"({
            "extends": "base", "groups": { "steps": ["right", "left"] }, "parameters": { "jump": "trigger" },
            "states": [ { "name": "jump", "clip": "step" } ],
            "transitions": [ { "from": ["steps"], "to": "jump", "when": ["jump"] } ] })")}};
    world.loadDocument = [&](std::string_view address) {
        const auto found = content.find(address);
        return found == content.end() ? nullptr : std::make_shared<const Json>(found->second);
    };
    JsonReadContext context("test");
    StateMachine machine(world.GetService<StateTableCache>().Find("more", context));
    EXPECT_TRUE(context.errors.empty());
    EXPECT_EQ(NameOf(machine, machine.CurrentState()), "right");
    machine.SetParameter(HashName("jump"), 1);
    machine.Step(0.5f);
    EXPECT_EQ(NameOf(machine, machine.CurrentState()), "jump");
}

}  // namespace
