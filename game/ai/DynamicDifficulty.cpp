#include "game/ai/AiTestTeam.h"
#include "game/ai/DynamicDifficulty.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

bool DynamicDifficulty::IsGoingEasy() const {
    constexpr int kOneSided = 4;
    return LeadInShots() >= (meetsBeginner ? 0 : kOneSided);
}

bool DynamicDifficulty::IsCarrierProtected() const {
    constexpr float kSpared = 12;  // seconds
    const SoccerPlayer* carrier = Carrier();
    const bool isSprinter = carrier && carrier->Controller()->IsSprinting();
    return IsGoingEasy() && keptFor < kSpared && !isSprinter && !hasTricked;
}

void DynamicDifficulty::BallOwnerChanged(const BallOwner& owner, bool hadBall) {
    const bool hasBall = team.HasBall();
    const BallOwner* passer = BallController::Instance()->PreviousOwner();
    if (hasBall != hadBall) keptFor = 0;
    hasTricked = false;
    theirWins += hadBall && !hasBall;
    theirPasses += !hadBall && !hasBall && passer && passer != &owner;
}

void DynamicDifficulty::Update(float dt) {
    const SoccerPlayer* carrier = Carrier();
    keptFor = team.IsBallInPlay() ? keptFor + dt : 0;
    hasTricked |= carrier && carrier->Controller()->IsSpecialMove();
    CountRuns();
    JudgePerson();
}

const SoccerPlayer* DynamicDifficulty::Carrier() {
    const BallController* ball = BallController::Instance();
    return ball ? dynamic_cast<const SoccerPlayer*>(ball->Owner()) : nullptr;
}

/// How many more shots on target the team has had than the player. 0 against an AI team.
int DynamicDifficulty::LeadInShots() const {
    const MatchRules* match = MatchRules::Instance();
    const Team* opponents = team.Opponents();
    if (!match || !opponents || !opponents->isPlayerControlled) return 0;
    return match->ShotsOnTarget(team.ParentTeam()->teamSide) - match->ShotsOnTarget(opponents->teamSide);
}

void DynamicDifficulty::CountRuns() {
    constexpr float kFromAfar = 5, kBeforeGoal = -70;  // seconds; distance from the halfway line
    const SoccerPlayer* runner = !team.HasBall() && team.CarriedFor() > kFromAfar ? Carrier() : nullptr;
    const bool wasThrough = std::exchange(isRunnerThrough, runner && team.Advance(runner->Position()) < kBeforeGoal);
    theirRuns += isRunnerThrough && !wasThrough;
}

/// Updates whether the player is a beginner, who had hardly won or passed the ball when falling behind. A player who
/// often runs with the ball from far away to in front of goal isn't one.
void DynamicDifficulty::JudgePerson() {
    constexpr int kHardlyWins = 4, kHardlyPasses = 3, kHardlyRuns = 2;
    meetsBeginner |= theirWins <= kHardlyWins && theirPasses <= kHardlyPasses && LeadInShots() > 0;
    meetsBeginner &= theirRuns <= kHardlyRuns;
}

}  // namespace Corvane::KeldarFootball::AI::v2
