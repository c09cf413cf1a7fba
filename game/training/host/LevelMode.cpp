#include "game/training/host/LevelMode.h"

namespace Corvane::KeldarFootball {

LevelMode& LevelMode::Find(GameType type, int levelId) {
    static LevelMode none;
    const auto isOfType = [type](const LevelMode& mode) { return mode.gameType == type; };
    const auto hasLevel = [&](LevelMode& mode) { return isOfType(mode) && mode.FindLevel(levelId); };
    LevelMode* found = Registry<LevelMode>::Find(hasLevel);
    if (!found) found = Registry<LevelMode>::Find(isOfType);
    return found ? *found : none;
}

LevelMode* LevelMode::FindByName(std::string_view name) {
    return Registry<LevelMode>::Find([name](const LevelMode& mode) { return mode.scenePrefix == name; });
}

}  // namespace Corvane::KeldarFootball
