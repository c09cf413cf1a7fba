#include "game/pitch/contracts/GameBase.h"

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

void GameBase::OnCreate() {
    if (!instance) instance = this;
}

void GameBase::SetAllPlayers(std::span<SoccerPlayer* const> players) {
    allPlayers.assign(players.begin(), players.end());
    playerInfo.clear();
    pairs.clear();
    for (size_t i = 0; i < players.size(); ++i) {
        for (size_t j = i + 1; j < players.size(); ++j) {
            SoccerPlayer *mine = players[i], *his = players[j];
            if (!mine || !his || mine->ID() == his->ID()) continue;
            pairs.push_back({mine, his, &playerInfo[PlayerInfoKey(mine->ID(), his->ID())],
                             &playerInfo[PlayerInfoKey(his->ID(), mine->ID())]});
        }
    }
    UpdatePlayerInfo();
}

void GameBase::UpdatePlayerInfo() {
    for (const Pair& pair : pairs) {
        if (!pair.mine || !pair.his) continue;
        pair.ofMine->distance = pair.ofHis->distance = glm::distance(pair.mine->Position(), pair.his->Position());
    }
}

const GameBase::PlayerInfo* GameBase::GetPlayerInfo(int myId, int hisId) const {
    const auto found = playerInfo.find(PlayerInfoKey(myId, hisId));
    return found == playerInfo.end() ? nullptr : &found->second;
}

}  // namespace Corvane::KeldarFootball
