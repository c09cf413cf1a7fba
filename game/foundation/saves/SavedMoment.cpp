#include "game/foundation/saves/SavedMoment.h"

#include <charconv>

#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr int64_t kStepsPerSecond = 10'000'000, kSecondsTo1970 = 11'644'473'600;
}

std::optional<int64_t> SavedMoment::Read(std::string_view key) {
    std::string text;
    if (!GameData::GetString(key, text)) return std::nullopt;
    int64_t steps = 0;
    const auto read = std::from_chars(text.data(), text.data() + text.size(), steps);
    if (read.ec != std::errc() || read.ptr != text.data() + text.size() || steps < 0) return std::nullopt;
    return steps / kStepsPerSecond - kSecondsTo1970;
}

void SavedMoment::Write(std::string_view key, int64_t utcSeconds) {
    GameData::SetString(key, std::to_string((utcSeconds + kSecondsTo1970) * kStepsPerSecond));
}

}  // namespace Corvane::KeldarFootball
