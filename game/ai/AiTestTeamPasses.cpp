// Part of AiTestTeam: the value of a pass to each teammate.

#include "game/ai/AiTestTeam.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {
constexpr int kNeutralWeight = 60;  // the weight of a pass that neither gains nor costs anything
constexpr float kBoxHalfWidth = 22;
}  // namespace

/// Sets the weight of each teammate's grid cell to the value of a pass to him. The weights are comparable to those of
/// the goal cells, so that the carrier can choose between passing and shooting.
void AiTestTeam::WeighPasses() const {
    const Vec3 from = ball->Owner()->Position();
    for (const AiTestPlayer* teammate : OutfieldPlayers()) {
        if (teammate->HasBall()) continue;
        const Region& cell = regions->WorldPosToRegion(teammate->Position());
        const int value = kNeutralWeight + int(std::lrint(PassValue(from, *teammate)));
        const bool hasBetterValue = regions->CheckFlag(cell, TEAMONOFFENSEPOSITION) && cell.weight >= value;
        if (value <= 0 || hasBetterValue) continue;
        regions->SetFlag(cell, TEAMONOFFENSEPOSITION);
        regions->SetRegionWeight(cell, value);
    }
}

SoccerPlayer* AiTestTeam::FindPassReceiver(const Region& best, bool isPressed) const {
    constexpr int kMinGain = 32, kMinGainUnderPressure = 0;
    if (!regions->CheckFlag(best, TEAMONOFFENSEPOSITION)) return nullptr;
    if (best.weight < kNeutralWeight + (isPressed ? kMinGainUnderPressure : kMinGain)) return nullptr;
    return parentTeam->GetClosestPlayer(regions->RegionToWorldPos(best), ball->Owner());
}

/// The teammate for whom `evaluate` returns the highest value, or nullptr if no value is above 0.
template <typename Evaluator>
SoccerPlayer* AiTestTeam::BestTeammate(const Evaluator& evaluate) const {
    SoccerPlayer* best = nullptr;
    float highest = 0;
    for (AiTestPlayer* teammate : OutfieldPlayers()) {
        const float value = evaluate(*teammate);
        if (value <= highest) continue;
        best = teammate;
        highest = value;
    }
    return best;
}

/// Chooses an unmarked teammate for a short pass by the goalkeeper. Never chooses a pass across the team's own goal.
SoccerPlayer* AiTestTeam::KeeperShortPassReceiver(bool isGoalKick) const {
    constexpr float kMinDistance = 15, kMaxDistance = 55, kMinSpace = 11, kMinGap = 6, kBesideMiddle = 1;
    const Vec3 from = ball->Position();
    // An opponent who is close to the goalkeeper, even behind him, can reach the ball as soon as it leaves his hands.
    if (DistanceToNearestOpponent(from) < kMinGap) return nullptr;
    // A goal kick has a long run-up, in which an opponent who runs at the ball gets close to any receiver.
    if (isGoalKick && IsOpponentRunningAt(from)) return nullptr;
    return BestTeammate([&](const AiTestPlayer& teammate) -> float {
        const Vec3 to = teammate.Position();
        const float distance = glm::distance(from, to), space = DistanceToNearestOpponent(to);
        const bool isInReach =
            distance >= kMinDistance && distance <= kMaxDistance && UpfieldDistance(to) >= UpfieldDistance(from);
        const bool passesGoal = std::abs(from.z) > kBesideMiddle && from.z * to.z < 0;
        if (!isInReach || passesGoal || space < kMinSpace || PassLaneGap(from, to) < kMinGap) return 0;
        return space + teammate.passAvailability.passBonus;
    });
}

/// Chooses the teammate with the most space for a long, high pass by the goalkeeper. Only opponents right in front of
/// the goalkeeper can block such a pass. Goal kicks over less than 65 units are low, so they don't count as long.
SoccerPlayer* AiTestTeam::KeeperLongPassReceiver(bool isGoalKick) const {
    constexpr float kMaxDistance = 95, kClimbDistance = 12, kMinGap = 2;
    const float minDistance = isGoalKick ? 65 : 55;
    const Vec3 from = ball->Position();
    return BestTeammate([&](const AiTestPlayer& teammate) -> float {
        const Vec3 to = teammate.Position();
        const float distance = glm::distance(from, to);
        const bool isInReach =
            distance >= minDistance && distance <= kMaxDistance && UpfieldDistance(to) >= UpfieldDistance(from);
        if (!isInReach || PassLaneGap(from, from + Normalized(Flat(to - from)) * kClimbDistance) < kMinGap) return 0;
        return DistanceToNearestOpponent(to);
    });
}

/// Rates a pass to a teammate by the ground it gains, the space around him, the opponents near its path, and how well
/// it suits the club's playing style.
float AiTestTeam::PassValue(Vec3 from, const AiTestPlayer& teammate) const {
    constexpr float kMinDistance = 8, kMaxDistance = 50, kMinSpace = 2, kMaxSpace = 15, kMinGap = 0.5f, kMaxGap = 8;
    constexpr float kCrossValue = 60, kImpossible = -1000;
    const Vec3 to = teammate.Position();
    const float distance = glm::distance(from, to);
    if (distance < kMinDistance || distance > kMaxDistance) return kImpossible;
    const float space = std::min(DistanceToNearestOpponent(to), kMaxSpace);
    if (IsCross(from, to)) return kCrossValue + space + teammate.passAvailability.passBonus;
    const float gap = std::min({PassLaneGap(from, to), PassLaneGap(from, PassTarget(teammate)), kMaxGap});
    if (space < kMinSpace || gap < kMinGap) return kImpossible;
    return PositionValue(to) - PositionValue(from) + space + gap + StyleBonus(from, to) +
           teammate.passAvailability.passBonus;
}

float AiTestTeam::DistanceToNearestOpponent(Vec3 point) const {
    float distance = std::numeric_limits<float>::max();
    for (const SoccerPlayer* opponent : FieldPlayers(Opponents()->Players())) {
        distance = std::min(distance, glm::distance(opponent->Position(), point));
    }
    return distance;
}

bool AiTestTeam::IsOpponentRunningAt(Vec3 point) const {
    constexpr float kMaxDistance = 80, kMinSpeed = 5, kMinCosine = 0.8f;
    return std::ranges::any_of(FieldPlayers(Opponents()->Players()), [&](const SoccerPlayer* opponent) {
        const Vec3 offset = Flat(point - opponent->Position());
        return glm::length(offset) < kMaxDistance && opponent->Controller()->RealAvgSpeed() > kMinSpeed &&
               glm::dot(opponent->Forward(), Normalized(offset)) > kMinCosine;
    });
}

Vec3 AiTestTeam::PassTarget(const SoccerPlayer& receiver) {
    constexpr float kLead = 10;
    return receiver.Position() + receiver.Forward() * (receiver.Controller()->IsMoving() ? kLead : 0);
}

float AiTestTeam::PassLaneGap(Vec3 from, Vec3 to) const {
    constexpr float kClosingRate = 0.1f;  // how much the gap shrinks per unit that the ball rolls
    const float distance = glm::distance(Flat(from), Flat(to));
    const Vec3 direction = Normalized(Flat(to - from));
    float gap = std::numeric_limits<float>::max();
    for (const SoccerPlayer* opponent : FieldPlayers(Opponents()->Players())) {
        const auto offset = FootballMath::OffsetFromRay(opponent->Position(), from, direction);
        if (offset.distanceAlongRay > 0 && offset.distanceAlongRay <= distance)
            gap = std::min(gap, offset.distanceFromRay - kClosingRate * offset.distanceAlongRay);
    }
    return gap;
}

/// Rates how valuable it is to have the ball at a point. The value increases towards the best position for a shot, and
/// is constant around it.
float AiTestTeam::PositionValue(Vec3 point) const {
    constexpr float kFlatRadius = 25, kSidewaysWeight = 0.5f;
    return -std::max(glm::length(Vec2(UpfieldDistance(point) - kShootingSpot, point.z * kSidewaysWeight)), kFlatRadius);
}

bool AiTestTeam::IsCrossingPosition(Vec3 from) const {
    constexpr float kMinAdvance = 45;
    return UpfieldDistance(from) > kMinAdvance && std::abs(from.z) > kBoxHalfWidth;
}

bool AiTestTeam::IsCross(Vec3 from, Vec3 to) const {
    constexpr float kMinAdvance = 65;
    return IsCrossingPosition(from) && UpfieldDistance(to) > kMinAdvance && std::abs(to.z) < kBoxHalfWidth;
}

/// A bonus for passes that suit the club's playing style, and a penalty for others. Both are balanced, so that no club
/// passes more often than the rest.
float AiTestTeam::StyleBonus(Vec3 from, Vec3 to) const {
    constexpr float kWingBonus = 0.7f, kLengthBonus = 1.5f;  // per unit
    constexpr float kNeutralZ = 15, kNeutralLength = 31;     // where the preference changes its sign
    const PlayingStyle style = PlayingStyleAt(from);
    return kWingBonus * (style.wingPreference * to.z - std::abs(style.wingPreference) * kNeutralZ) +
           kLengthBonus * style.passLength * (glm::distance(from, to) - kNeutralLength);
}

}  // namespace Corvane::KeldarFootball::AI::v2
