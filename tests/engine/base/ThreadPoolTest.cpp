#include <atomic>
#include <string>

#include <SDL_error.h>
#include <gtest/gtest.h>

#include "engine/base/ThreadPool.h"

using namespace Corvane::Engine;

namespace {

TEST(ThreadPoolTest, RunsLowPriorityJobsLast) {
    constexpr int kThreads = 3;
    std::atomic<int> stopped = 0, mayGoOn = 0;
    std::string done;
    ThreadPool threadPool;
    for (int i = 0; i < kThreads; ++i) {
        threadPool.Submit([&, i] {
            ++stopped;
            while (mayGoOn <= i) std::this_thread::yield();
        });
    }
    while (stopped < kThreads) std::this_thread::yield();
    const auto patient = threadPool.Submit([&] { done += "patient "; }, true);
    const auto preferred = threadPool.Submit([&] { done += "preferred "; }, true);
    threadPool.Submit([&] { done += "first "; });
    const auto second = threadPool.Submit([&] { done += "second "; });
    threadPool.Prioritize(*preferred);
    threadPool.Finish(*second);  // all threads are busy, so this one runs the job
    mayGoOn = 1;                 // one thread is free again
    while (!threadPool.IsDone(*patient)) std::this_thread::yield();
    EXPECT_EQ(done, "second first preferred patient ");
    mayGoOn = kThreads;
}

/// Only the sanitizers notice if this fails.
TEST(ThreadPoolTest, FreesWhatLibrariesAllocatePerThread) {
    for (int i = 0; i < 10; ++i) {
        ThreadPool threadPool;
        const auto job = threadPool.Submit([] { SDL_SetError("broken"); });
        while (!threadPool.IsDone(*job)) std::this_thread::yield();
    }
}

}  // namespace
