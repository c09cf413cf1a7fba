#include "game/catalogue/modes/LevelingSettings.h"

namespace Corvane::KeldarFootball {

void LevelInfo::Describe(Type<LevelInfo>& type) {
    type.Fields<&LevelInfo::levelNum, &LevelInfo::xpNeeded, &LevelInfo::shieldSprite, &LevelInfo::rewardSprite,
                &LevelInfo::rewardKey>();
}

void LevelingSettings::Describe(Type<LevelingSettings>& type) { type.Fields<&LevelingSettings::levels>(); }

const LevelInfo* LevelingSettings::GetLevelInfo(int levelNum) const {
    const auto found = std::ranges::find(levels, levelNum, &LevelInfo::levelNum);
    return found == levels.end() ? nullptr : &*found;
}

const LevelInfo* LevelingSettings::GetLevelInfoByXp(int xp) const {
    for (const LevelInfo& level : levels) {
        if (level.xpNeeded <= 0) continue;
        if (xp < level.xpNeeded) return &level;
        xp -= level.xpNeeded;
    }
    return levels.empty() ? nullptr : &levels.back();
}

int LevelingSettings::GetLevel(int xp) const {
    const LevelInfo* level = GetLevelInfoByXp(xp);
    return level ? level->levelNum : 0;
}

int LevelingSettings::GetCurrentLevelXp(int xp, bool keepsFullLevel) const {
    if (levels.empty()) return 0;
    for (const LevelInfo& level : levels) {
        if (level.xpNeeded <= 0) continue;
        if (xp < level.xpNeeded || (keepsFullLevel && xp == level.xpNeeded)) break;
        xp -= level.xpNeeded;
    }
    return xp;
}

}  // namespace Corvane::KeldarFootball
