#pragma once

#include <string_view>

#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace Corvane::Engine {
class Object;
}

/// Functions that write to the log. If `sourceName` is given, the frame number and the name are prepended to the
/// message.
struct D {
    using Message = const Corvane::Engine::FormatValue&;
    using Level = Corvane::Engine::LogLevel;

    static void Trace(Message message) { Write(Level::Info, message); }
    static void Trace(Message message, const Corvane::Engine::Object& object);
    static void Log(Message message) { Write(Level::Info, message); }
    static void Log(Message message, std::string_view sourceName) { Write(Level::Info, message, sourceName); }
    static void Warning(Message message) { Write(Level::Warning, message); }
    static void Warning(Message message, std::string_view sourceName) { Write(Level::Warning, message, sourceName); }
    static void Error(Message message) { Write(Level::Error, message); }
    static void Error(Message message, std::string_view sourceName) { Write(Level::Error, message, sourceName); }
    static void PrintException(std::string_view type, std::string_view message);
    /// Logs an error if the condition is false. Doesn't stop the program.
    static void Assert(bool condition, std::string_view message);

private:
    static void Write(Level level, Message message);
    static void Write(Level level, Message message, std::string_view sourceName);
};
