#pragma once

#include <chrono>
#include <map>
#include <string>
#include <string_view>

namespace Corvane::KeldarFootball {

/// Named timers that measure real time and are shown in the developer panel. A timer that was never started returns 0.
class Timer {
public:
    using Duration = std::chrono::nanoseconds;

    /// Starts the timer from 0, even if it is already running.
    static void Start(std::string_view name);
    static void Stop(std::string_view name);
    static double StopAndReturnMS(std::string_view name);
    static std::string FormatElapsedTime(std::string_view name, bool shouldStop = true);
    /// Formats only the seconds of a duration, without its whole minutes. For example, both 1.5 s and 61.5 s become
    /// "1.500s".
    static std::string FormatDuration(Duration elapsed);
    static void Clear();

    /// The elapsed time of each timer, by name.
    static std::map<std::string, Duration> ElapsedTimes();

    /// Measures the time until the end of the enclosing scope. Does nothing if the developer tools are disabled.
    class Scope {
    public:
        explicit Scope(std::string_view name);
        ~Scope();

    private:
        std::string_view name;
    };
};

}  // namespace Corvane::KeldarFootball
