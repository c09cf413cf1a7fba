#include <memory>
#include <string>

#include <gtest/gtest.h>

#include "engine/base/Task.h"

using namespace Corvane::Engine;

namespace {

std::string told;

Task<std::unique_ptr<int>> Count(int to) {
    auto sum = std::make_unique<int>(0);
    for (int i = 1; i <= to; ++i) {
        *sum += i;
        co_await Yield();
    }
    co_return sum;
}

Task<std::string> Quick() { return "quick"; }

Task<> Tell() {
    for (const int to : {2, 3}) {
        const std::unique_ptr<int> sum = co_await Count(to);
        told += std::to_string(*sum) + " ";
    }
    told += co_await Quick();
}

bool IsOver() { return true; }

TEST(TaskTest, ResumesWhereItPaused) {
    told.clear();
    TaskStack calls{.isTimeSliceOver = IsOver};
    Task<> task = Tell();
    task.PushOnto(calls);
    int rests = 0;
    while (!calls.TryFinish()) ++rests;
    EXPECT_EQ(rests, 5);
    EXPECT_EQ(told, "3 6 quick");
}

TEST(TaskTest, FinishRunsWithoutPausing) {
    told.clear();
    Tell().Finish();
    EXPECT_EQ(told, "3 6 quick");
    EXPECT_EQ(*Count(4).Finish(), 10);
}

/// Only the sanitizers notice if this fails.
TEST(TaskTest, FreesItsMemoryWhenDestroyedUnfinished) {
    TaskStack calls{.isTimeSliceOver = IsOver};
    Task<> task = Tell();
    task.PushOnto(calls);
    EXPECT_FALSE(calls.TryFinish());
}

}  // namespace
