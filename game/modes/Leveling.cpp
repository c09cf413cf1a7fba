#include "game/modes/Leveling.h"

#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball {

namespace {

int ReadXp(std::string_view key) { return std::max(GameData::GetIntOr(key, 0), 0); }

void SaveXp(std::string_view key, int xp) {
    GameData::SetInt(key, xp);
    GameData::ApplyChanges();
}

}  // namespace

Leveling::Leveling(World&)
    : settings(Database::Find<LevelingSettings>()),
      currentXp(ReadXp(Core::LevelUpXPCurrent)),
      claimedXp(ReadXp(Core::LevelUpXPClaimed)) {
    currentXp = std::max(currentXp, claimedXp);  // one of the two saved values may have been lost
}

void Leveling::AddXp() { SaveXp(Core::LevelUpXPCurrent, ++currentXp); }

void Leveling::ClaimXp() { SaveXp(Core::LevelUpXPClaimed, claimedXp = currentXp); }

}  // namespace Corvane::KeldarFootball
