#include <gtest/gtest.h>

#include "engine/base/Clock.h"

using namespace Corvane::Engine;

namespace {

TEST(CalendarTime, FollowsTheCalendar) {
    const struct {
        int64_t seconds;
        CalendarTime time;
    } cases[] = {
        {0, {1970, 1, 1, 0, 0, 0}},
        {951782400, {2000, 2, 29, 0, 0, 0}},
        {1735689599, {2024, 12, 31, 23, 59, 59}},
        {-1, {1969, 12, 31, 23, 59, 59}},
    };
    for (const auto& [seconds, time] : cases) {
        const CalendarTime read = CalendarTime::FromSeconds(seconds);
        EXPECT_EQ(read.year * 10000 + read.month * 100 + read.day, time.year * 10000 + time.month * 100 + time.day);
        EXPECT_EQ(read.hour * 10000 + read.minute * 100 + read.second,
                  time.hour * 10000 + time.minute * 100 + time.second);
    }
}

TEST(Clock, FixedStepsFollowScaledTime) {
    const struct {
        float scale;
        int steps;  // in ten seconds
    } cases[] = {{1, 751}, {0.5f, 375}, {2, 1503}, {0, 0}};
    for (const auto& [scale, steps] : cases) {
        Clock clock;
        clock.timeScale = scale;
        int counted = 0;
        for (int i = 0; i < 600; ++i) {
            clock.BeginFrame();
            while (clock.TryBeginFixedStep()) ++counted;
        }
        EXPECT_EQ(counted, steps) << scale;
        EXPECT_NEAR(clock.Time(), 10 * scale, 1e-6);
        EXPECT_NEAR(clock.RealTime(), 10, 1e-6);
    }
}

TEST(Clock, StopsUntilTheLastPauseEnds) {
    Clock clock;
    for (int i = 0; i < 2; ++i) {
        Clock::TimePause first = clock.Pause(), second = clock.Pause();
        first.reset();
        clock.BeginFrame();
        EXPECT_TRUE(clock.IsPaused());
        EXPECT_EQ(clock.Time(), 0);
        second.reset();
        EXPECT_FALSE(clock.IsPaused());
    }
}

TEST(Clock, SimulatedWallTimeAdvancesWithTheFrames) {
    Clock clock;
    clock.BeginFrame();
    clock.timeScale = 0;                          // a pause doesn't stop the calendar
    clock.SimulateWallClock({1709164770, 3600});  // 28 February 2024, 23:59:30 UTC
    for (int i = 0; i < 60 * 45; ++i) clock.BeginFrame();
    EXPECT_EQ(clock.LocalTime().day, 29);
    EXPECT_EQ(clock.LocalTime().hour, 1);
}

}  // namespace
