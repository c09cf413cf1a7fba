#include "game/foundation/saves/SavedTimePoint.h"

#include "engine/base/Text.h"
#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball {

namespace {
constexpr int64_t kStepsPerSecond = 10'000'000, kSecondsTo1970 = 11'644'473'600;
}

std::optional<int64_t> SavedTimePoint::Read(std::string_view key) {
    std::string text;
    int64_t steps = 0;
    if (!GameData::GetString(key, text) || !ParseInteger(text, steps) || steps < 0) return std::nullopt;
    return steps / kStepsPerSecond - kSecondsTo1970;
}

void SavedTimePoint::Write(std::string_view key, int64_t unixSeconds) {
    GameData::SetString(key, std::to_string((unixSeconds + kSecondsTo1970) * kStepsPerSecond));
}

}  // namespace Corvane::KeldarFootball
