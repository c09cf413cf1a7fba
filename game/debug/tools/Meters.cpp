// Shows measurements on the developer panel: frame time, memory, timers and match stats.

#include "game/debug/tools/Meters.h"

#include <fstream>

#include <malloc.h>
#include <unistd.h>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/foundation/basics/Timer.h"
#include "game/match/director/Game.h"
#include "game/match/director/GameStats.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kSmoothing = 0.1f;  // weight of each new value in the running average

const ComponentRegistration<FPS> kFPS;
const ComponentRegistration<FrameCounter> kFrameCounter;
const ComponentRegistration<DebugMemory> kDebugMemory;
const ComponentRegistration<TimersDebug> kTimersDebug;
const ComponentRegistration<GameStatsDebug> kGameStatsDebug;

}  // namespace

// ---- Time ----

void FPS::Describe(Type<FPS>& type) { type.Field("text", &FPS::fpsText); }

void FPS::LateUpdate() {
    deltaTime += (GetWorld().GetService<RenderedFrameInterval>().seconds - deltaTime) * kSmoothing;
    fpsText->SetContent(Format("{0:0.0} ms ({1:0} fps)", deltaTime * 1000, 1 / deltaTime));
}

void FrameCounter::Describe(Type<FrameCounter>& type) { type.Field("text", &FrameCounter::target); }

void FrameCounter::Update() { target->SetContent(std::to_string(GetWorld().clock.FrameNumber())); }

void TimersDebug::Describe(Type<TimersDebug>& type) { type.Field("text", &TimersDebug::timersText); }

void TimersDebug::Update() {
    std::string line;
    for (const auto& [name, elapsed] : Timer::ElapsedTimes()) {
        const double milliseconds = std::chrono::duration<double, std::milli>(elapsed).count();
        double& smoothed = smoothedTimes.try_emplace(name, milliseconds).first->second;
        smoothed += (milliseconds - smoothed) * kSmoothing;
        line += Format("{0}{1} {2:0.000} ms", line.empty() ? "" : "   ", name, smoothed);
    }
    timersText->SetContent(line.empty() ? "–" : line);
}

// ---- Memory ----

void DebugMemory::Describe(Type<DebugMemory>& type) {
    type.Field("heap", &DebugMemory::heapSize);
    type.Field("used", &DebugMemory::usedSize);
    type.Field("resident", &DebugMemory::totalAllocated);
    type.Field("reserved", &DebugMemory::totalReserved);
}

std::string DebugMemory::RoundSize(int64_t bytes) {
    constexpr int64_t kMegabyte = 1 << 20;
    return bytes < kMegabyte ? "0.00B" : Format("{0:0.00}MB", double(bytes) / double(kMegabyte));
}

/// Updates the display every 0.5 s, because querying the heap in every frame would be slow.
void DebugMemory::Update() {
    constexpr double kInterval = 0.5;
    const double now = GetWorld().clock.RealTime();
    if (now < nextUpdateTime) return;
    nextUpdateTime = now + kInterval;
    const struct mallinfo2 heap = mallinfo2();
    int64_t reserved = 0, resident = 0;  // in pages
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    const int64_t pageSize = sysconf(_SC_PAGESIZE);
    heapSize->SetContent(RoundSize(int64_t(heap.arena + heap.hblkhd)));
    usedSize->SetContent(RoundSize(int64_t(heap.uordblks + heap.hblkhd)));
    totalAllocated->SetContent(RoundSize(resident * pageSize));
    totalReserved->SetContent(RoundSize(reserved * pageSize));
}

// ---- Match stats ----

void GameStatsDebug::Describe(Type<GameStatsDebug>& type) {
    type.Fields<&GameStatsDebug::home, &GameStatsDebug::away, &GameStatsDebug::statsPanel>();
}

void GameStatsDebug::Side::Describe(Type<Side>& type) {
    type.Field("possession", &Side::posession);
    type.Fields<&Side::shots>();
    type.Field("onTarget", &Side::shotsTarget);
    type.Fields<&Side::passes>();
}

void GameStatsDebug::Update() {
    const Game* match = Game::Instance();
    statsPanel->SetActive(match);
    if (!match) return;
    home.Show(match->Stats().CreateSummary(TeamSide::Home));
    away.Show(match->Stats().CreateSummary(TeamSide::Away));
}

void GameStatsDebug::Side::Show(const TeamStatsSummary& stats) const {
    posession->SetContent(std::to_string(stats.possession));
    shots->SetContent(std::to_string(stats.shots));
    shotsTarget->SetContent(std::to_string(stats.shotsOnTarget));
    passes->SetContent(std::to_string(stats.completedPasses));
}

}  // namespace Corvane::KeldarFootball
