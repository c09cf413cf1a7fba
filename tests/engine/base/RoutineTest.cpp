#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Routine.h"

using namespace Corvane::Engine;

namespace {

class RoutineTest : public testing::Test {
protected:
    void Run(int frames = 1) {
        for (int i = 0; i < frames; ++i) {
            clock.BeginFrame();
            routines.ResumeDueRoutines();
            routines.ResumeDueRoutinesAtEndOfFrame();
        }
    }
    void Note(const std::string& what) { notes += what + std::to_string(clock.FrameNumber()) + " "; }
    std::string Take() { return std::exchange(notes, {}); }

    /// Reports its destruction, which happens when the routine that holds it is stopped.
    struct Held {
        std::function<void()> gone;
        ~Held() { gone(); }
    };

    Routine Waits() {
        Note("start");
        co_await NextFrame{};
        Note("next");
        co_await EndOfFrame{};
        Note("end");
        co_await Seconds(0.1f);
        Note("scaled");
        co_await RealSeconds(0.1f);
        Note("real");
        co_await Until([this] { return isOpen; });
        Note("open");
    }
    Routine Inner(std::string name) {
        Note(name);
        co_await NextFrame{};
        Note(name);
    }
    Routine Outer() {
        co_await Ends();
        Note("out");
        const std::string name = "in";
        Routine inner = Inner(name);
        co_await std::move(inner);
        Note("out");
    }
    Routine Ends() {
        Note("ends");
        co_return;
    }
    Routine Forever() {
        while (true) {
            Note("on");
            co_await NextFrame{};
        }
    }
    Routine StopsAll() {
        const Held held{[this] { Note("gone"); }};
        co_await NextFrame{};
        routines.StopAll(owner);
        Note("last");
        co_await NextFrame{};
        Note("never");
    }
    Routine Follows(Ref<RunningRoutine> other) {
        co_await other;
        Note("followed");
    }
    Routine StopsOther(Ref<RunningRoutine> other) {
        const Held held{[this, other] { routines.Stop(other); }};
        co_await Until([] { return false; });
    }

    Clock clock;
    RoutineScheduler routines{clock};
    Entity owner, other;
    bool isOpen = false;
    std::string notes;
};

TEST_F(RoutineTest, EachWaitEndsInItsFrame) {
    routines.Start(owner, Waits());
    EXPECT_EQ(Take(), "start0 ");
    Run();
    EXPECT_EQ(Take(), "next1 end1 ");
    Run(20);
    EXPECT_EQ(Take(), "scaled7 real13 ");
    isOpen = true;
    Run();
    EXPECT_EQ(Take(), "open22 ");
    EXPECT_EQ(routines.RunningRoutineCount(), 0u);
}

TEST_F(RoutineTest, ScaledWaitsStopWithTheClock) {
    routines.Start(owner, Waits());
    Run();
    clock.timeScale = 0;
    Run(30);
    EXPECT_EQ(Take(), "start0 next1 end1 ");
    clock.timeScale = 1;
    Run(6);
    EXPECT_EQ(Take(), "scaled37 ");
}

TEST_F(RoutineTest, RoutinesCanAwaitOthers) {
    const Ref<RunningRoutine> running = routines.Start(owner, Outer());
    EXPECT_EQ(Take(), "ends0 out0 in0 ");
    routines.Start(other, Follows(running));
    Run();
    EXPECT_EQ(Take(), "in1 out1 followed1 ");
    EXPECT_FALSE(running);
}

TEST_F(RoutineTest, RoutinesThatEndAtOnceAreNotKept) {
    EXPECT_FALSE(routines.Start(owner, Ends()));
    EXPECT_EQ(routines.RunningRoutineCount(), 0u);
}

TEST_F(RoutineTest, RoutinesCanStopAllOfTheirOwner) {
    routines.Start(owner, Forever());
    routines.Start(owner, StopsAll());
    routines.Start(owner, Forever());
    routines.Start(other, Forever());
    Take();
    Run();
    EXPECT_EQ(Take(), "on1 last1 gone1 on1 ") << "the first routine ran before the stop, the third did not run again";
    Run();
    EXPECT_EQ(Take(), "on2 ");
    EXPECT_EQ(routines.RunningRoutineCount(), 1u);
}

TEST_F(RoutineTest, DestructorsInStoppedRoutinesMayStopOthers) {
    std::vector<Ref<RunningRoutine>> chain{routines.Start(other, Forever())};
    for (int i = 0; i < 4; ++i) chain.push_back(routines.Start(owner, StopsOther(chain.back())));
    routines.Stop(chain.back());
    for (const auto& routine : chain) EXPECT_FALSE(routine);
    EXPECT_EQ(routines.RunningRoutineCount(), 0u);
}

TEST_F(RoutineTest, LogsRoutinesThatWaitTooLong) {
    std::vector<std::string> lines;
    const int listener = Log::AddListener([&](const LogLine& line) { lines.push_back(line.text); });
    routines.longWaitWarningSeconds = 1;
    routines.Start(owner, StopsOther(nullptr));
    Run(200);
    Log::RemoveListener(listener);
    ASSERT_EQ(lines.size(), 1u) << "logged only once";
    EXPECT_NE(lines[0].find("StopsOther"), std::string::npos) << lines[0];
}

}  // namespace
