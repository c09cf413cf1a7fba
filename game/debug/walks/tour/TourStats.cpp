#include "game/debug/walks/tour/TourStats.h"

#include <fstream>

#include <unistd.h>

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/DataFolder.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/modes/CareerProgress.h"

namespace Corvane::KeldarFootball {

namespace {

int MegabytesInMemory() {
    int64_t reserved = 0, resident = 0;  // in pages
    std::ifstream("/proc/self/statm") >> reserved >> resident;
    return int(resident * sysconf(_SC_PAGESIZE) >> 20);
}

int KilobytesOnDisk(const std::filesystem::path& folder) {
    uintmax_t bytes = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
        if (file.is_regular_file()) bytes += file.file_size();
    }
    return int((bytes + 1023) / 1024);
}

}  // namespace

TourStats::TourStats() {
    logListenerId = Log::AddListener([this](const LogLine& line) { errorCount += line.level == LogLevel::Error; });
}
TourStats::~TourStats() { Log::RemoveListener(logListenerId); }

void TourStats::RecordFrame() {
    const TimePoint now = std::chrono::steady_clock::now();
    longestFrameDuration =
        std::max(longestFrameDuration, std::chrono::duration<float, std::milli>(now - lastFrameTime).count());
    lastFrameTime = now;
}

void TourStats::BeginSection() {
    sectionStartTime = lastFrameTime = std::chrono::steady_clock::now();
    sectionStartSimulatedTime = World::Get().clock.RealTime();
    errorCountAtSectionStart = errorCount;
    longestFrameDuration = 0;
}

void TourStats::PrintStats(std::string_view sectionName) const {
    World& world = World::Get();
    const std::chrono::duration<double> realTime = std::chrono::steady_clock::now() - sectionStartTime;
    Report(Format("tour at={0} seconds={1:0} took={2:0.0} longest={3:0.0} memory={4} files={5} trophies={6} errors={7}",
                  sectionName, world.clock.RealTime() - sectionStartSimulatedTime, realTime.count(),
                  longestFrameDuration, MegabytesInMemory(), KilobytesOnDisk(world.GetService<DataFolder>().Path()),
                  CountClaimedTrophies(), errorCount - errorCountAtSectionStart));
}

int TourStats::CountClaimedTrophies() {
    const auto& trophies = Database::Get<TrophyDatabase>().trophies;
    return int(std::ranges::count_if(
        trophies, [](const auto& trophy) { return CareerProgress::Instance().IsTrophyClaimed(trophy.id); }));
}

}  // namespace Corvane::KeldarFootball
