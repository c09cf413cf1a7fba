#include "game/debug/bots/TackleCounter.h"

#include "engine/animation/Animator.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

void TackleCounter::Update(const Game& game) {
    const auto players = game.AllPlayers();
    tackles.resize(players.size());
    for (size_t i = 0; i < players.size(); ++i) {
        const SoccerPlayer* player = players[i];
        const Animator* body = player->GetObject().Get<Animator>();
        if (!body) continue;
        Tackle& tackle = tackles[i];
        TeamTackles& side = player->ParentTeam() == &game.TeamA() ? ownTeam : opponents;
        const bool runs = body->IsInState("tackle") || body->NextState().name == HashName("tackle");
        if (runs && !tackle.isRunning) {
            ++side.attempted;
            tackle.isWon = false;
        }
        tackle.isRunning = runs;
        if (runs && !tackle.isWon && player->HasBall()) {
            ++side.won;
            tackle.isWon = true;
        }
    }
}

}  // namespace Corvane::KeldarFootball
