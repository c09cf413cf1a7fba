#include "game/ai/DynamicDifficulty.h"

#include "game/ai/AiTestTeam.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

bool DynamicDifficulty::IsGoingEasy() const {
    constexpr int kMinLead = 4;
    return LeadInShots() >= (meetsBeginner ? 0 : kMinLead);
}

bool DynamicDifficulty::IsCarrierProtected() const {
    constexpr float kProtectionTime = 12;  // seconds
    const SoccerPlayer* carrier = Carrier();
    const bool isSprinting = carrier && carrier->Controller()->IsSprinting();
    return IsGoingEasy() && keptFor < kProtectionTime && !isSprinting && !hasTricked;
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
    constexpr float kMinRunTime = 5, kMaxAdvance = -70;  // seconds; distance from the halfway line
    const SoccerPlayer* runner = !team.HasBall() && team.CarriedFor() > kMinRunTime ? Carrier() : nullptr;
    const bool wasThrough = std::exchange(isRunnerThrough, runner && team.Advance(runner->Position()) < kMaxAdvance);
    theirRuns += isRunnerThrough && !wasThrough;
}

/// Updates whether the player is a beginner, that is, had hardly won or passed the ball when falling behind. A player
/// who often runs with the ball from far away to the area in front of goal isn't a beginner.
void DynamicDifficulty::JudgePerson() {
    constexpr int kMaxWins = 4, kMaxPasses = 3, kMaxRuns = 2;
    meetsBeginner |= theirWins <= kMaxWins && theirPasses <= kMaxPasses && LeadInShots() > 0;
    meetsBeginner &= theirRuns <= kMaxRuns;
}

}  // namespace Corvane::KeldarFootball::AI::v2
