#pragma once

#include <functional>
#include <source_location>
#include <string>
#include <string_view>

namespace Corvane::Engine {

enum class LogLevel { Info, Warning, Error };

struct LogLine {
    LogLevel level;
    std::string text;
};

/// Writes messages to standard error and to all listeners.
class Log {
public:
    static void Info(std::string_view text) { Write(LogLevel::Info, text); }
    static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
    static void Error(std::string_view text) { Write(LogLevel::Error, text); }
    static void Write(LogLevel level, std::string_view text);

    /// Calls `listener` for each message. Returns an id to pass to RemoveListener.
    static int AddListener(std::function<void(const LogLine&)> listener);
    static void RemoveListener(int listener);
};

/// Prints a message and aborts the program. Use this for programming errors that make it unsafe to continue.
[[noreturn]] void Fail(std::string_view text, std::source_location where = std::source_location::current());

}  // namespace Corvane::Engine
