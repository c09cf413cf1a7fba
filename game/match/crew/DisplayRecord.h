#pragma once

#include <string>

#include "engine/base/Event.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A record of something that was displayed over the match, such as a referee's signal, a banner or a replay.
struct DisplayRecord {
    std::string_view name;
    double startTime = 0, duration = 0;  ///< in seconds; startTime is in game time, duration in real time
    bool wasDismissedByPlayer = false;   ///< dismissed by a tap
    std::string details = {};            ///< further information, such as "official=left sign=Offside"

    static inline Event<std::string_view> Appeared;  ///< raised with the name of a display when it appears
    static inline Event<const DisplayRecord&> Disappeared;
};

}  // namespace Corvane::KeldarFootball
