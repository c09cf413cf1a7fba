#include "game/menu/teameditor/StoredTeamIds.h"

#include "engine/base/Text.h"
#include "game/foundation/saves/GameData.h"

namespace Corvane::KeldarFootball {

constinit const StoredTeamIds StoredTeamIds::Unlocked("editTeamsUnlocked");
constinit const StoredTeamIds StoredTeamIds::Edited("teamsEdited");

std::string StoredTeamIds::Read() const {
    std::string ids;
    return GameData::GetString(key, ids) ? ids : std::string();
}

bool StoredTeamIds::Contains(int teamId) const {
    const std::string ids = Read();
    return std::ranges::count(Split(ids, ','), std::to_string(teamId)) > 0;
}

void StoredTeamIds::Add(int teamId) const { GameData::SetString(key, Read() + std::to_string(teamId) + ","); }

void StoredTeamIds::Clear() const { GameData::RemoveKey(key); }

}  // namespace Corvane::KeldarFootball
