#pragma once

#include <chrono>

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Measures the sections of a long run, and prints a line for each.
class TourRecord {
public:
    TourRecord();
    ~TourRecord();
    TourRecord(const TourRecord&) = delete;
    TourRecord& operator=(const TourRecord&) = delete;

    /// Call every frame.
    void CountFrame();
    void Begin();
    /// Prints `tour at=season seconds=1630 took=21.4 longest=9.8 memory=212 files=61 trophies=2 errors=0`: simulated
    /// and real seconds, the longest frame in real milliseconds, megabytes in memory, kilobytes on disk.
    void PrintStats(std::string_view section) const;

    int Errors() const { return errors; }
    static int CountTrophies();

private:
    using Moment = std::chrono::steady_clock::time_point;
    Moment began, lastFrame;
    double beganSimulated = 0;
    float longest = 0;
    int errors = 0, errorsBefore = 0, listener = 0;
};

}  // namespace Corvane::KeldarFootball
