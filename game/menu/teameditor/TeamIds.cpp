#include "game/menu/teameditor/TeamIds.h"

#include "engine/base/Text.h"
#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball {

constinit const TeamIds TeamIds::Unlocked("editTeamsUnlocked");
constinit const TeamIds TeamIds::Edited("teamsEdited");

std::string TeamIds::Read() const {
    std::string ids;
    return GameData::GetString(key, ids) ? ids : std::string();
}

bool TeamIds::Contains(int teamId) const {
    const std::string ids = Read();
    return std::ranges::count(Split(ids, ','), std::to_string(teamId)) > 0;
}

void TeamIds::Add(int teamId) const { GameData::SetString(key, Read() + std::to_string(teamId) + ","); }

void TeamIds::Clear() const { GameData::RemoveKey(key); }

}  // namespace Corvane::KeldarFootball
