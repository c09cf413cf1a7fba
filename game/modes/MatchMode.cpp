#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

MatchMode& MatchMode::Find(GameType type) {
    static MatchMode plain;
    MatchMode* found = Joined<MatchMode>::Find([type](const MatchMode& mode) { return mode.type == type; });
    return found ? *found : plain;
}

}  // namespace Corvane::KeldarFootball
