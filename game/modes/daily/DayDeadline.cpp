#include "game/modes/daily/DayDeadline.h"

#include "game/foundation/saves/SavedMoment.h"

namespace Corvane::KeldarFootball {

namespace {

/// Clock corrections of up to an hour don't shorten a day that has just begun.
constexpr int64_t kClockTolerance = 3600;

int64_t Now() { return World::Get().clock.UtcSeconds(); }

}  // namespace

void DayDeadline::Begin(int seconds) {
    end = Now() + seconds;
    Save();
}

void DayDeadline::Save() const { SavedMoment::Write(key, end); }

bool DayDeadline::Load() {
    const std::optional<int64_t> savedTime = SavedMoment::Read(key);
    end = savedTime.value_or(end);
    return savedTime.has_value();
}

int64_t DayDeadline::SecondsLeft() {
    const int64_t left = end - Now();
    if (left <= kDay + kClockTolerance) return std::min<int64_t>(left, kDay);
    end -= (left - 1) / kDay * kDay;
    Save();
    return end - Now();
}

}  // namespace Corvane::KeldarFootball
