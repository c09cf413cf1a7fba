#include "game/ai/DynamicDifficulty.h"

#include "game/ai/AiTestTeam.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

bool DynamicDifficulty::IsDifficultyReduced() const {
    constexpr int kMinLead = 4;
    return ShotsOnTargetLead() >= (isOpponentBeginner ? 0 : kMinLead);
}

bool DynamicDifficulty::IsCarrierProtectedFromTackles() const {
    constexpr float kProtectionTime = 12;  // seconds
    const SoccerPlayer* carrier = BallCarrier();
    const bool isSprinting = carrier && carrier->Controller()->IsSprinting();
    return IsDifficultyReduced() && possessionTime < kProtectionTime && !isSprinting && !hasCarrierDoneTrick;
}

void DynamicDifficulty::OnBallOwnerChanged(const BallOwner& owner, bool teamHadBall) {
    const bool hasBall = team.HasBall();
    const BallOwner* passer = BallController::Instance()->PreviousOwner();
    if (hasBall != teamHadBall) possessionTime = 0;
    hasCarrierDoneTrick = false;
    opponentBallWinCount += teamHadBall && !hasBall;
    opponentPassCount += !teamHadBall && !hasBall && passer && passer != &owner;
}

void DynamicDifficulty::Update(float dt) {
    const SoccerPlayer* carrier = BallCarrier();
    possessionTime = team.IsBallInPlay() ? possessionTime + dt : 0;
    hasCarrierDoneTrick |= carrier && carrier->Controller()->IsSpecialMove();
    CountOpponentSoloRuns();
    DetectBeginner();
}

const SoccerPlayer* DynamicDifficulty::BallCarrier() {
    const BallController* ball = BallController::Instance();
    return ball ? dynamic_cast<const SoccerPlayer*>(ball->Owner()) : nullptr;
}

int DynamicDifficulty::OpponentShotsOnTarget() const {
    return MatchRules::Instance()->ShotsOnTarget(team.Opponents()->teamSide);
}

/// How many more shots on target this team has had than the player's team. Returns 0 against an AI team.
int DynamicDifficulty::ShotsOnTargetLead() const {
    const MatchRules* match = MatchRules::Instance();
    const Team* opponents = team.Opponents();
    if (!match || !opponents || !opponents->isPlayerControlled) return 0;
    return match->ShotsOnTarget(team.ParentTeam()->teamSide) - OpponentShotsOnTarget();
}

void DynamicDifficulty::CountOpponentSoloRuns() {
    constexpr float kMinRunTime = 5, kMaxAdvance = -70;  // seconds; distance from the halfway line
    const SoccerPlayer* runner =
        !team.HasBall() && team.CarrierPossessionTime() > kMinRunTime ? BallCarrier() : nullptr;
    const bool wasThrough =
        std::exchange(isCurrentSoloRunCounted, runner && team.UpfieldDistance(runner->Position()) < kMaxAdvance);
    opponentSoloRunCount += isCurrentSoloRunCounted && !wasThrough;
}

/// Detects beginners. The player counts as a beginner if they have seldom won and hardly passed the ball, and have had
/// no shot on target, by the time this team has one. Players who often dribble through to the goal aren't beginners.
void DynamicDifficulty::DetectBeginner() {
    constexpr int kMaxWins = 8, kMaxPasses = 3, kMaxRuns = 2;
    const bool isBehindWithoutShots = ShotsOnTargetLead() > 0 && OpponentShotsOnTarget() == 0;
    isOpponentBeginner |= opponentBallWinCount <= kMaxWins && opponentPassCount <= kMaxPasses && isBehindWithoutShots;
    isOpponentBeginner &= opponentSoloRunCount <= kMaxRuns;
}

}  // namespace Corvane::KeldarFootball::AI::v2
