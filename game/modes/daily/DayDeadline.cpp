#include "game/modes/daily/DayDeadline.h"

#include <charconv>

#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball {

namespace {

// Kept as a file time: tenths of microseconds since 1601.
constexpr int64_t kUnits = 10'000'000, kFrom1601 = 11'644'473'600;
/// Clocks that are corrected by less take nothing away from a day that has just begun.
constexpr int64_t kCorrection = 3600;

int64_t Now() { return World::Get().clock.UtcSeconds(); }

}  // namespace

void DayDeadline::Begin(int seconds) {
    end = Now() + seconds;
    Keep();
}

void DayDeadline::Keep() const { GameData::SetString(key, std::to_string((end + kFrom1601) * kUnits)); }

bool DayDeadline::Load() {
    std::string text;
    int64_t fileTime = 0;
    if (!GameData::GetString(key, text)) return false;
    const char* const last = text.data() + text.size();
    const auto [stop, problem] = std::from_chars(text.data(), last, fileTime);
    if (problem != std::errc() || stop != last || fileTime < 0) return false;
    end = fileTime / kUnits - kFrom1601;
    return true;
}

int64_t DayDeadline::SecondsLeft() {
    const int64_t left = end - Now();
    if (left <= kDay + kCorrection) return std::min<int64_t>(left, kDay);
    end -= (left - 1) / kDay * kDay;
    Keep();
    return end - Now();
}

}  // namespace Corvane::KeldarFootball
