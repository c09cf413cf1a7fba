#pragma once

#include "game/catalogue/modes/LevelingSettings.h"

namespace Corvane::KeldarFootball {

/// Manages the player's experience points (XP) and level. Completing a training level earns one point, which remains
/// unclaimed until the menu has shown it.
class Leveling {
public:
    explicit Leveling(World& world);
    static Leveling& Instance() { return World::Get().GetService<Leveling>(); }

    /// The XP needed for each level, or nullptr if no levels are defined. In that case, the player stays at level 1.
    const LevelingSettings* Settings() const { return settings; }
    int CurrentXp() const { return currentXp; }
    int ClaimedXp() const { return claimedXp; }
    int CurrentLevel() const { return LevelOf(currentXp); }
    int ClaimedLevel() const { return LevelOf(claimedXp); }
    bool HasUnclaimedXP() const { return claimedXp < currentXp; }

    /// Adds one point and saves it immediately.
    void AddXp();
    void ClaimXp();

private:
    int LevelOf(int xp) const { return settings ? settings->GetLevel(xp) : 1; }

    const LevelingSettings* settings;
    int currentXp, claimedXp;
};

}  // namespace Corvane::KeldarFootball
