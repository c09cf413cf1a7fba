#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

LevelMode& LevelMode::Find(GameType type) {
    static LevelMode none;
    LevelMode* found = Joined<LevelMode>::Find([type](const LevelMode& mode) { return mode.type == type; });
    return found ? *found : none;
}

LevelMode* LevelMode::Named(std::string_view name) {
    return Joined<LevelMode>::Find([name](const LevelMode& mode) { return mode.name == name; });
}

}  // namespace Corvane::KeldarFootball
