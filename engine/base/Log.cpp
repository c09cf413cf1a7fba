#include "engine/base/Log.h"

#include <cstdio>
#include <cstdlib>
#include <map>

namespace Corvane::Engine {

namespace {
struct Listeners {
    std::map<int, std::function<void(const LogLine&)>> callbacks;
    int lastNumber = 0;
};
Listeners& GetListeners() {
    static Listeners listeners;
    return listeners;
}
}  // namespace

void Log::Write(LogLevel level, std::string_view text) {
    static constexpr const char* kPrefixes[] = {"", "warning: ", "error: "};
    std::fprintf(stderr, "%s%.*s\n", kPrefixes[int(level)], int(text.size()), text.data());
    const auto listeners = GetListeners().callbacks;  // copied because a listener may unsubscribe
    for (const auto& [number, listener] : listeners) listener({level, std::string(text)});
}

int Log::AddListener(std::function<void(const LogLine&)> listener) {
    GetListeners().callbacks[++GetListeners().lastNumber] = std::move(listener);
    return GetListeners().lastNumber;
}

void Log::RemoveListener(int listener) { GetListeners().callbacks.erase(listener); }

void Fail(std::string_view text, std::source_location where) {
    std::fprintf(stderr, "%s:%u: %.*s\n", where.file_name(), unsigned(where.line()), int(text.size()), text.data());
    std::abort();
}

}  // namespace Corvane::Engine
