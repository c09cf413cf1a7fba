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
    /// Returns the level that a player with this much XP is in, which is at most the last one.
    const LevelInfo* GetLevelInfoByXp(int xp) const;
    /// Returns the number of the level that a player with this much XP is in, or 0 if no levels are defined.
    int GetLevel(int xp) const;
    /// Returns the XP gained since the start of the current level. If `keepsFullLevel` is true, XP that exactly
    /// completes a level still counts as that level's full XP, instead of as 0 XP in the next one.
    int GetCurrentLevelXp(int xp, bool keepsFullLevel) const;
};
template <>
inline constexpr std::string_view DatabaseName<LevelingSettings> = "leveling";

}  // namespace Corvane::KeldarFootball
