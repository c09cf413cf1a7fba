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

/// Writes a line to the log (standard error) and to whoever listens.
class Log {
public:
    static void Info(std::string_view text) { Write(LogLevel::Info, text); }
    static void Warning(std::string_view text) { Write(LogLevel::Warning, text); }
    static void Error(std::string_view text) { Write(LogLevel::Error, text); }
    static void Write(LogLevel level, std::string_view text);

    /// Called for each line until the returned number is given back to StopListening.
    static int Listen(std::function<void(const LogLine&)> listener);
    static void StopListening(int listener);
};

/// Ends the program with a message: for mistakes of the programmer that leave no sound way on.
[[noreturn]] void Fail(std::string_view text, std::source_location where = std::source_location::current());

}  // namespace Corvane::Engine
