#include "game/match/director/Game.h"

#include "game/foundation/app/GameInfo.h"
#include "game/match/director/CameraFollowTarget.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

void Game::Describe(Type<Game>& type) {
    type.Fields<&Game::teamA, &Game::teamB, &Game::clock, &Game::stats>();
    type.Field("camera", &Game::cameraFollow);
}

void Game::OnCreate() {
    GameBase::OnCreate();
    runningMatch = this;
}

SpecialMode Game::CurrentSpecialMode() const { return GameInfo::Instance().specialMode; }

Team* Game::OtherTeam(const Team* team) const { return team == teamA ? teamB : team == teamB ? teamA : nullptr; }

SoccerPlayer* Game::GetPlayerByID(int id) const {
    SoccerPlayer* player = teamA->GetPlayerByID(id);
    return player ? player : teamB->GetPlayerByID(id);
}

bool Game::IsInHumanTeam(const BallOwner* player) const {
    return player && Team::IsSameTeam(player->ParentTeam(), teamA);
}

bool Game::PlayingOnOppositeSide() const {
    const bool isFirst = clock->IsFirstHalf() || clock->IsFirstOverTime();
    return isFirst != (teamA->teamSide == TeamSide::Home);
}

}  // namespace Corvane::KeldarFootball
