#include "game/modes/daily/DayDeadline.h"

#include "game/foundation/saves/SavedTimePoint.h"

namespace Corvane::KeldarFootball {

namespace {

/// The deadline is only adjusted if the clock has been set back by more than this many seconds.
constexpr int64_t kClockTolerance = 3600;

int64_t Now() { return World::Get().clock.UnixSeconds(); }

}  // namespace

void DayDeadline::Start(int seconds) {
    endTime = Now() + seconds;
    Save();
}

void DayDeadline::Save() const { SavedTimePoint::Write(key, endTime); }

bool DayDeadline::Load() {
    const std::optional<int64_t> savedTime = SavedTimePoint::Read(key);
    endTime = savedTime.value_or(endTime);
    return savedTime.has_value();
}

int64_t DayDeadline::SecondsLeft() {
    const int64_t left = endTime - Now();
    if (left <= kSecondsPerDay + kClockTolerance) return std::min<int64_t>(left, kSecondsPerDay);
    endTime -= (left - 1) / kSecondsPerDay * kSecondsPerDay;
    Save();
    return endTime - Now();
}

}  // namespace Corvane::KeldarFootball
