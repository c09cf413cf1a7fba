#include "game/pitch/GameBase.h"

#include "game/pitch/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

void GameBase::OnCreate() {
    if (!instance) instance = this;
}

void GameBase::SetAllPlayers(std::span<SoccerPlayer* const> players) {
    allPlayers.assign(players.begin(), players.end());
    playerInfo.clear();
    playerInfo.reserve(players.size() * players.size());
    UpdatePlayerInfo();
}

void GameBase::UpdatePlayerInfo() {
    for (const SoccerPlayer* mine : allPlayers) {
        if (!mine) continue;
        const int myId = mine->ID();
        const Vec3 position = mine->Position();
        for (const SoccerPlayer* his : allPlayers) {
            if (!his || his->ID() == myId) continue;
            playerInfo[PlayerInfoKey(myId, his->ID())].distance = glm::distance(position, his->Position());
        }
    }
}

const GameBase::PlayerInfo* GameBase::GetPlayerInfo(int myId, int hisId) const {
    const auto found = playerInfo.find(PlayerInfoKey(myId, hisId));
    return found == playerInfo.end() ? nullptr : &found->second;
}

}  // namespace Corvane::KeldarFootball
