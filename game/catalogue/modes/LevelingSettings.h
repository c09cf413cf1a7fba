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
    /// The level of a player with `xp` experience points (at most the last level), or nullptr if no levels are defined.
    const LevelInfo* GetLevelInfoByXp(int xp) const;
    /// The level number of a player with `xp` experience points, or 0 if no levels are defined.
    int GetLevel(int xp) const;
    /// The XP gained since the start of the current level. If `keepsFullLevel` is true, a level that has just been
    /// completed still counts as the current one, so its full XP is returned instead of 0.
    int GetCurrentLevelXp(int xp, bool keepsFullLevel) const;
};
template <>
inline constexpr std::string_view DatabaseName<LevelingSettings> = "leveling";

}  // namespace Corvane::KeldarFootball
