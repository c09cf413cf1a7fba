#include <gtest/gtest.h>

#include "engine/animation/StateMachine.h"
#include "engine/content/Content.h"
#include "game/pitch/ProceduralAnimation.h"

using namespace Corvane::Engine;
using namespace Corvane::KeldarFootball;

namespace {

/// One footballer without a picture: only his state machine, and where it has brought him.
class FootballerMachineTest : public testing::Test {
protected:
    FootballerMachineTest() : machine(Load()) {}

    std::shared_ptr<const StateTable> Load() {
        world.Use<Content>();
        Reader reader("footballer");
        auto table = world.Use<StateTables>().Find("machines/footballer", reader);
        for (const std::string& problem : reader.problems) ADD_FAILURE() << problem;
        return table;
    }
    void Set(std::string_view parameter, float value) { machine.Set(HashName(parameter), value); }
    void Fire(std::string_view trigger) { Set(trigger, 1); }
    bool IsIn(std::string_view state) const { return machine.Current().name == HashName(state) && !machine.Next().name; }

    /// Gives the speed over that time.
    float Run(float seconds) {
        const RootMotion before = way;
        for (int i = 0; i < int(std::lround(seconds * 60)); ++i) {
            way = way.Then(machine.Step(1 / 60.0f));
            if (const AnimatorTransition now = machine.Transition(); now.name && now.name != last) {
                const auto& states = machine.Table().States();
                const auto name = [&](NameHash state) {
                    return std::string(states[size_t(machine.Table().FindState(state))].info->name);
                };
                transitions.push_back(name(machine.Current().name) + " -> " + name(machine.Next().name));
            }
            last = machine.Transition().name;
            for (const StateTable::Event* event : machine.events) {
                ++events[machine.Table().Actions()[size_t(event->action)] + event->arguments[0].dump()];
            }
            machine.events.clear();
            machine.changes.clear();
        }
        return glm::distance(way.move, before.move) / seconds;
    }
    /// Up to full speed, until he is in the state.
    void Jog(bool withBall = false) {
        Set("hasBall", withBall);
        Set("speed", 1);
        Set("dribble", 1);
        Run(1.5f);
        ASSERT_TRUE(IsIn("jogging"));
        events.clear();
        transitions.clear();
    }

    World world;
    StateMachine machine;
    RootMotion way;
    NameHash last = 0;
    std::vector<std::string> transitions;
    std::map<std::string, int> events;
};

TEST_F(FootballerMachineTest, RunsAsFastAsPassesAreLed) {
    Jog();
    EXPECT_NEAR(Run(2), 9.2f, 0.01f);
    Set("speed", 0.5f);
    EXPECT_NEAR(Run(2), 4.6f, 0.01f);
    Set("speed", 2);
    Set("sprint", 1);
    Run(0.5f);
    EXPECT_TRUE(IsIn("sprint"));
    EXPECT_NEAR(Run(2), 12.784f, 0.01f);
    Set("moveSpeed", 1.65f);
    EXPECT_NEAR(Run(2), 12.784f * 1.65f, 0.02f);
    Set("sprint", 0);
    Set("moveSpeed", 1);
    Run(0.5f);
    EXPECT_TRUE(IsIn("jogging"));
    EXPECT_NEAR(Run(1), 9.2f, 0.01f);
}

}  // namespace
