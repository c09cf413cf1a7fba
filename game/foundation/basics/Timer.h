#pragma once

#include <chrono>
#include <map>
#include <string>
#include <string_view>

namespace Corvane::KeldarFootball {

/// Named real-time stopwatches, shown in the developer panel. A timer that was never started returns 0.
class Timer {
public:
    using Duration = std::chrono::nanoseconds;

    /// Starts the timer from 0, or restarts it if it is already running.
    static void Start(std::string_view name);
    static void Stop(std::string_view name);
    static double StopAndReturnMS(std::string_view name);
    static std::string FormatElapsedTime(std::string_view name, bool stop = true);
    /// Formats a duration in seconds, such as "1.500s". Whole minutes are omitted.
    static std::string Format(Duration elapsed);
    static void Clear();

    /// The elapsed time of each timer, by name.
    static std::map<std::string, Duration> All();

    /// Measures the time until the end of the enclosing scope, if the developer tools are on.
    class Scope {
    public:
        explicit Scope(std::string_view name);
        ~Scope();

    private:
        std::string_view name;
    };
};

}  // namespace Corvane::KeldarFootball
