#pragma once

#include <chrono>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Measures time, memory use and errors in each section of a long run, and prints a line for each section.
class TourStats {
public:
    TourStats();
    ~TourStats();
    TourStats(const TourStats&) = delete;
    TourStats& operator=(const TourStats&) = delete;

    /// Call every frame.
    void RecordFrame();
    void BeginSection();
    /// Prints a line such as `tour at=season seconds=1630 took=21.4 longest=9.8 memory=212 files=61 trophies=2
    /// errors=0`. `seconds` is simulated time, `took` is real time in seconds, `longest` is the longest frame in ms,
    /// `memory` is in MB, and `files` is the size of the saves in kB.
    void PrintStats(std::string_view sectionName) const;

    int ErrorCount() const { return errorCount; }
    static int CountClaimedTrophies();

private:
    using TimePoint = std::chrono::steady_clock::time_point;
    TimePoint sectionStartTime, lastFrameTime;
    double sectionStartSimulatedTime = 0;
    float longestFrameDuration = 0;
    int errorCount = 0, errorCountAtSectionStart = 0, logListenerId = 0;
};

}  // namespace Corvane::KeldarFootball
