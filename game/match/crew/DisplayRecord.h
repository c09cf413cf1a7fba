#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A record of something that a match has displayed in addition to play, such as a signal, a banner or a replay.
struct DisplayRecord {
    std::string_view name;
    double startTime = 0, duration = 0;  ///< start in game time, and duration
    bool wasTapped = false;              ///< dismissed by a tap
    std::string details = {};            ///< such as "official=left sign=Offside"

    static inline Event<std::string_view> appeared;  ///< raised with the name of the display when it appears
    static inline Event<const DisplayRecord&> disappeared;
};

}  // namespace Corvane::KeldarFootball
