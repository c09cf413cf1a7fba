#pragma once

#include "game/foundation/app/Utils.h"
#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

// The countdown to the next cycle, such as "New challenges in" with "06:12:40" below it. Starts at "24:00:00".

inline std::string TimeLeft(int64_t seconds) {
    const int left = int(std::max<int64_t>(seconds, 0));
    return Utils::FormatTime(left / 3600, left / 60 % 60, left % 60);
}

inline std::string TimeLeftLabel() {
    std::string text = Loc::Get("challenge_cycle_timeout");
    text.resize(std::min(text.find('{'), text.size()));
    text.resize(text.find_last_not_of(' ') + 1);
    return text;
}

}  // namespace Corvane::KeldarFootball
