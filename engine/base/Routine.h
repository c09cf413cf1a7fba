#pragma once

#include <concepts>
#include <coroutine>
#include <functional>
#include <memory>
#include <source_location>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Entity.h"

namespace Corvane::Engine {

// Types that a routine can co_await. All of them wait at least until the next frame, except for EndOfFrame, which can
// end in the current frame.
struct NextFrame {};
struct EndOfFrame {};
struct Seconds {
    float scaled;
};
struct RealSeconds {
    float real;
};
/// Waits until a condition holds: `co_await Until([&] { return ball.IsFree(); });`
template <std::predicate Condition>
struct Until {
    Condition condition;
};

class RunningRoutine;

/// A coroutine that can run over several frames. It is started by a component or awaited by another routine.
///
///     Routine Door::Open() {
///         co_await Seconds(0.5f);
///         co_await Slide(kUp);      // waits until this other routine ends
///         co_await load;            // anything with IsDone()
///     }
///
/// Write routines as member or static functions, because a lambda's captures are destroyed after its first wait. GCC 12
/// mishandles temporaries with destructors (strings, lists) in a co_await expression, so store them in variables first.
class [[nodiscard]] Routine {
public:
    struct Wait {
        bool resumesAtEndOfFrame = false;
        double scaledResumeTime = 0, realResumeTime = 0;  // earliest times at which to continue
        // Callback that returns whether the awaited condition is met, e.g. whether a load is done. nullptr if there is
        // no condition.
        bool (*isConditionMet)(const void* argument) = nullptr;
        const void* conditionArgument = nullptr;
        std::source_location location = {};
    };

    struct promise_type {
        Wait wait;
        RunningRoutine* runningRoutine = nullptr;

        Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { throw; }

        using Location = std::source_location;
        auto await_transform(NextFrame, Location location = Location::current()) {
            return Pause({.location = location});
        }
        auto await_transform(EndOfFrame, Location location = Location::current()) {
            return Pause({.resumesAtEndOfFrame = true, .location = location});
        }
        auto await_transform(Seconds time, Location location = Location::current()) {
            return Pause({.scaledResumeTime = GetClock().Time() + time.scaled, .location = location});
        }
        auto await_transform(RealSeconds time, Location location = Location::current()) {
            return Pause({.realResumeTime = GetClock().RealTime() + time.real, .location = location});
        }
        template <class Condition>
        auto await_transform(const Until<Condition>& until, Location location = Location::current()) {
            return Pause({.isConditionMet = [](const void* condition) -> bool {
                              return (*static_cast<const Condition*>(condition))();
                          },
                          .conditionArgument = &until.condition,
                          .location = location});
        }
        /// Waits until `subject` is done. It can be an object with IsDone(), a shared pointer to one, or a Ref to a
        /// running routine.
        template <class Subject>
        auto await_transform(Subject& subject, Location location = Location::current()) {
            return Pause(
                {.isConditionMet = [](const void* s) -> bool { return IsOver(*static_cast<const Subject*>(s)); },
                 .conditionArgument = &subject,
                 .location = location});
        }
        auto await_transform(Routine routine) {
            struct RoutineAwaiter {
                RunningRoutine& runningRoutine;
                Handle handle;
                bool await_ready() { return false; }
                void await_suspend(std::coroutine_handle<>) { Push(runningRoutine, handle); }
                void await_resume() {}
            };
            return RoutineAwaiter{*runningRoutine, routine.handle};
        }

    private:
        std::suspend_always Pause(const Wait& next) {
            wait = next;
            return {};
        }
        const Clock& GetClock() const;
        template <class Subject>
        static bool IsOver(const Subject& subject) {
            if constexpr (requires { subject.IsDone(); }) {
                return subject.IsDone();
            } else if constexpr (requires { subject->IsDone(); }) {
                return !subject || subject->IsDone();
            } else {
                return !subject;  // a Ref<RunningRoutine> becomes null when the routine ends
            }
        }
    };
    using Handle = std::coroutine_handle<promise_type>;

private:
    friend class RoutineScheduler;
    explicit Routine(Handle handle) : handle(handle) {}
    static void Push(RunningRoutine& runningRoutine, Handle innerHandle);

    Handle handle;
};

/// Runs coroutines over several frames. Each one is owned by an entity, such as a component.
class RoutineScheduler {
public:
    explicit RoutineScheduler(const Clock& clock);
    ~RoutineScheduler();

    /// Starts a routine and runs it until its first wait. The returned Ref becomes null when the routine ends.
    Ref<RunningRoutine> Start(const Entity& owner, Routine routine);
    /// Destroys a routine that was never started.
    static void Discard(Routine routine) { routine.handle.destroy(); }
    void Stop(RunningRoutine* routine);
    /// Stops all routines of `owner`. If called by one of these routines, that routine keeps running until its next
    /// wait.
    void StopAll(const Entity& owner);

    /// Resumes all routines whose waits are over.
    void ResumeDueRoutines() { ResumeDueRoutines(false); }
    void ResumeDueRoutinesAtEndOfFrame() { ResumeDueRoutines(true); }

    size_t RunningRoutineCount() const;

    // ---- While the world is frozen ----
    /// Callback that returns whether the routines of `owner` are suspended. If it is empty, no routines are suspended.
    std::function<bool(const Entity& owner)> isOwnerSuspended;
    /// Call before setting the clock back to `targetClock`. Preserves the remaining waiting times of all routines that
    /// aren't suspended.
    void ShiftWaitTimes(const Clock& targetClock);

    /// If a routine waits for longer than this (in real seconds), a warning with its source location is logged.
    double longWaitWarningSeconds = 60;

private:
    friend struct Routine::promise_type;
    void ResumeDueRoutines(bool isEndOfFrame);
    void Resume(RunningRoutine& routine);
    void RemoveEndedRoutines();
    bool IsSuspended(const RunningRoutine& routine) const;

    const Clock& clock;
    std::vector<std::unique_ptr<RunningRoutine>> runningRoutines;
    bool isAtEndOfFrame = false;
    int iterationDepth = 0;
};

}  // namespace Corvane::Engine
