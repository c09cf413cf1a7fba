#pragma once

#include <concepts>
#include <coroutine>
#include <functional>
#include <optional>
#include <utility>
#include <vector>

namespace Corvane::Engine {

/// `co_await Yield();` marks a point where a task can be suspended. On worker threads, the task continues immediately.
/// In the web build, which has only one thread, the next frame may run first.
struct Yield {};

/// The call stack of a running task, innermost call last.
struct TaskStack {
    std::vector<std::coroutine_handle<>> coroutines = {};
    /// Callback that returns whether the task's time slice is over. If it is empty, the task is never suspended.
    std::function<bool()> isTimeSliceOver = {};

    /// Runs the task until it ends or its time slice is over. Returns true if it has ended.
    bool TryFinish() {
        while (!coroutines.empty()) {
            const auto current = coroutines.back();
            current.resume();
            if (current.done()) {
                coroutines.pop_back();
            } else if (coroutines.back() == current) {
                return false;
            }
        }
        return true;
    }
};

template <class T>
struct TaskResult {
    std::optional<T> value;
    void return_value(T result) { value.emplace(std::move(result)); }
    T Take() { return std::move(*value); }
};
template <>
struct TaskResult<void> {
    void return_void() {}
    void Take() {}
};

/// A coroutine that computes a T and marks where it can be suspended:
///
///     Task<Picture> Paint() {
///         Picture picture(1024, 600);
///         for (int y = 0; y < picture.height; ++y) {
///             PaintRow(picture, y);
///             co_await Yield();
///         }
///         co_return picture;
///     }
///
/// Tasks run on a ThreadPool, and a task can await another one. A function that already has its result can return it
/// directly, without co_return.
///
/// Take arguments by value unless the caller awaits the task, because in the web build the task continues after the
/// call has returned. With threads, this mistake goes unnoticed. A ThreadPool keeps a lambda and its captures until the
/// task ends.
template <class T = void>
class [[nodiscard]] Task {
public:
    struct promise_type : TaskResult<T> {
        TaskStack* taskStack = nullptr;

        Task get_return_object() { return Task(Handle::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void unhandled_exception() { throw; }

        auto await_transform(Yield) {
            struct YieldAwaiter {
                bool shouldSuspend;
                bool await_ready() const { return !shouldSuspend; }
                void await_suspend(std::coroutine_handle<>) {}
                void await_resume() {}
            };
            return YieldAwaiter{taskStack->isTimeSliceOver && taskStack->isTimeSliceOver()};
        }
        template <class V>
        auto await_transform(Task<V> task) {
            struct TaskAwaiter {
                Task<V> task;
                TaskStack& taskStack;
                bool await_ready() const { return false; }
                void await_suspend(std::coroutine_handle<>) { task.PushOnto(taskStack); }
                V await_resume() { return task.handle.promise().Take(); }
            };
            return TaskAwaiter{std::move(task), *taskStack};
        }
    };

    template <class V>
    requires std::convertible_to<V, T> Task(V result) : Task(Return(T(std::move(result)))) {}
    Task(Task&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Task& operator=(Task other) noexcept { return std::swap(handle, other.handle), *this; }
    ~Task() {
        if (handle) handle.destroy();
    }

    /// Pushes this task onto `stack`, so that TaskStack::TryFinish runs it next.
    void PushOnto(TaskStack& stack) {
        handle.promise().taskStack = &stack;
        stack.coroutines.push_back(handle);
    }
    /// Runs the task to completion on the calling thread, and returns its result.
    T Finish() {
        TaskStack stack;
        PushOnto(stack);
        stack.TryFinish();
        return handle.promise().Take();
    }

private:
    template <class>
    friend class Task;
    using Handle = std::coroutine_handle<promise_type>;
    explicit Task(Handle handle) : handle(handle) {}
    template <class V>
    static Task Return(V result) {
        co_return result;
    }

    Handle handle;
};

}  // namespace Corvane::Engine
