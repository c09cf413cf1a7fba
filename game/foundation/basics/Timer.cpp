#include "game/foundation/basics/Timer.h"

#include "engine/base/Format.h"
#include "game/foundation/basics/Settings.h"

namespace Corvane::KeldarFootball {

namespace {

using SteadyClock = std::chrono::steady_clock;

struct Stopwatch {
    SteadyClock::time_point startTime = {};
    Timer::Duration elapsedWhenStopped{0};
    bool isRunning = false;

    Timer::Duration Elapsed() const { return isRunning ? SteadyClock::now() - startTime : elapsedWhenStopped; }
};

std::map<std::string, Stopwatch, std::less<>> timers;

Timer::Duration ElapsedOf(std::string_view name) {
    const auto found = timers.find(name);
    return found == timers.end() ? Timer::Duration(0) : found->second.Elapsed();
}

}  // namespace

void Timer::Start(std::string_view name) {
    const auto found = timers.find(name);
    Stopwatch& watch = found == timers.end() ? timers[std::string(name)] : found->second;
    watch = {.startTime = SteadyClock::now(), .isRunning = true};
}

void Timer::Stop(std::string_view name) {
    const auto found = timers.find(name);
    if (found != timers.end()) found->second = {.elapsedWhenStopped = found->second.Elapsed()};
}

double Timer::StopAndReturnMS(std::string_view name) {
    Stop(name);
    return std::chrono::duration<double, std::milli>(ElapsedOf(name)).count();
}

std::string Timer::FormatElapsedTime(std::string_view name, bool shouldStop) {
    if (shouldStop) Stop(name);
    return FormatDuration(ElapsedOf(name));
}

std::string Timer::FormatDuration(Duration elapsed) {
    const int64_t milliseconds = std::chrono::duration_cast<std::chrono::milliseconds>(elapsed).count();
    return Engine::Format("{0}.{1:000}s", milliseconds / 1000 % 60, milliseconds % 1000);
}

void Timer::Clear() { timers.clear(); }

std::map<std::string, Timer::Duration> Timer::ElapsedTimes() {
    std::map<std::string, Duration> all;
    for (const auto& [name, watch] : timers) all.emplace(name, watch.Elapsed());
    return all;
}

Timer::Scope::Scope(std::string_view name)
    : name(World::Get().GetService<DeveloperMode>().isOn ? name : std::string_view()) {
    if (!this->name.empty()) Start(this->name);
}
Timer::Scope::~Scope() {
    if (!name.empty()) Stop(name);
}

}  // namespace Corvane::KeldarFootball
