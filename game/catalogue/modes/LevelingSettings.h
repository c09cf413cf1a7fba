#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

struct LevelInfo {
    static void Describe(Type<LevelInfo>& type);
    int levelNum = 0;
    int xpNeeded = 0;  ///< XP for this level alone; levels with 0 are skipped
    Asset<Picture> shieldSprite;
    Asset<Picture> rewardSprite;  ///< unset if the reward has no image
    std::string rewardKey;        ///< text key of the reward; empty if the level has none
};

struct LevelingSettings {
    static void Describe(Type<LevelingSettings>& type);
    std::vector<LevelInfo> levels;

    int MaxLevel() const { return int(levels.size()); }
    const LevelInfo* GetLevelInfo(int levelNum) const;
    /// The level reached with this much XP, capped at the last level.
    const LevelInfo* GetLevelInfoByXp(int xp) const;
    /// The number of the level reached with this much XP, or 0 if there are no levels.
    int GetLevel(int xp) const;
    /// The XP gained within the current level. If `keepsFullLevel` is true, XP that exactly completes a level counts as
    /// a full level, not as an empty next one.
    int GetCurrentLevelXp(int xp, bool keepsFullLevel) const;
};
template <>
inline constexpr std::string_view DatabaseName<LevelingSettings> = "leveling";

}  // namespace Corvane::KeldarFootball
