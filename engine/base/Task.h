#pragma once

#include <concepts>
#include <coroutine>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

namespace Corvane::Engine {

/// Where a task can rest: `co_await Rest();`. Threads go straight on. A page of a browser has one thread for
/// everything: there the next picture may be due first.
struct Rest {};

/// A task that has begun and all that it awaits, the innermost last.
struct TaskCalls {
    std::vector<std::coroutine_handle<>> waiting = {};
    std::function<bool()> isTimeOver = {};  ///< none: there is no need to rest

    /// Goes on until all are done, or until the time is over and one can rest. Answers whether all are done.
    bool GoOn() {
        while (!waiting.empty()) {
            const auto current = waiting.back();
            current.resume();
            if (current.done()) {
                waiting.pop_back();
            } else if (waiting.back() == current) {
                return false;
            }
        }
        return true;
    }
};

template <class T>
struct TaskResult {
    std::optional<T> value;
    void return_value(T made) { value.emplace(std::move(made)); }
    T Take() { return std::move(*value); }
};
template <>
struct TaskResult<void> {
    void return_void() {}
    void Take() {}
};

/// Makes a T, which takes long, and says where it can rest:
///
///     Task<Picture> Paint() {
///         Picture picture(1024, 600);
///         for (int y = 0; y < picture.height; ++y) {
///             PaintRow(picture, y);
///             co_await Rest();
///         }
///         co_return picture;
///     }
///
/// Workers run tasks, and a task can await another one. What is made quickly can be returned without co_return.
///
/// Take arguments by value, unless the caller awaits the task: in a page it goes on when the call is long over, while
/// threads hide the mistake. A lambda's captures last as long as the lambda; workers keep theirs to the end.
template <class T = void>
class [[nodiscard]] Task {
public:
    struct promise_type : TaskResult<T> {
        TaskCalls* calls = nullptr;

        Task get_return_object() { return Task(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void unhandled_exception() { throw; }

        auto await_transform(Rest) {
            struct Pause {
                bool isOver;
                bool await_ready() const { return !isOver; }
                void await_suspend(std::coroutine_handle<>) {}
                void await_resume() {}
            };
            return Pause{calls->isTimeOver && calls->isTimeOver()};
        }
        template <class V>
        auto await_transform(Task<V> inner) {
            struct Inner {
                Task<V> task;
                TaskCalls& calls;
                bool await_ready() const { return false; }
                void await_suspend(std::coroutine_handle<>) { task.Begin(calls); }
                V await_resume() { return task.handle.promise().Take(); }
            };
            return Inner{std::move(inner), *calls};
        }
    };

    template <class V>
        requires std::convertible_to<V, T>
    Task(V made) : Task(Return(T(std::move(made)))) {}
    Task(Task&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Task& operator=(Task other) noexcept { return std::swap(handle, other.handle), *this; }
    ~Task() {
        if (handle) handle.destroy();
    }

    /// Makes it the next to go on among some calls.
    void Begin(TaskCalls& calls) {
        handle.promise().calls = &calls;
        calls.waiting.push_back(handle);
    }
    /// Runs through it here and now.
    T Finish() {
        TaskCalls calls;
        Begin(calls);
        calls.GoOn();
        return handle.promise().Take();
    }

private:
    template <class>
    friend class Task;
    using Handle = std::coroutine_handle<promise_type>;
    explicit Task(Handle handle) : handle(handle) {}
    template <class V>
    static Task Return(V made) {
        co_return made;
    }

    Handle handle;
};

}  // namespace Corvane::Engine
