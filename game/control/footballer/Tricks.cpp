#include "game/control/footballer/Tricks.h"

#include "game/foundation/basics/Core.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::Player {

void CountTrick(const SoccerPlayer& player) {
    MatchRules* match = MatchRules::Instance();
    const Team* team = player.ParentTeam();
    const Team* others = match && team ? match->OtherTeam(team) : nullptr;
    if (!others || !player.IsPlayerControlled() || !player.HasBall()) return;
    const bool isClose = std::ranges::any_of(others->Players(), [&](const SoccerPlayer* opponent) {
        return opponent && glm::distance(opponent->Position(), player.Position()) < Core::TackleDist;
    });
    if (isClose) match->StatUpdated(team->teamSide, GameStatType::Trick);
}

}  // namespace Corvane::KeldarFootball::Player
