// Part of AiTestTeam: the value of a pass to each teammate.

#include "game/ai/AiTestTeam.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {
constexpr int kEven = 60;  // the weight of a pass that neither gains nor costs anything
constexpr float kBoxHalfWidth = 22;
}  // namespace

/// Writes the value of a pass to each teammate into his cell. The values are comparable to the weights of the goal
/// cells.
void AiTestTeam::WeighPasses() const {
    const Vec3 from = ball->Owner()->Position();
    for (const AiTestPlayer* mate : OutfieldPlayers()) {
        if (mate->HasBall()) continue;
        const Region& cell = regions->WorldPosToRegion(mate->Position());
        const int worth = kEven + int(std::lrint(WorthOfPass(from, *mate)));
        const bool holdsBetter = regions->CheckFlag(cell, TEAMONOFFENSEPOSITION) && cell.weight >= worth;
        if (worth <= 0 || holdsBetter) continue;
        regions->SetFlag(cell, TEAMONOFFENSEPOSITION);
        regions->SetRegionWeight(cell, worth);
    }
}

SoccerPlayer* AiTestTeam::MateToPassTo(const Region& best, bool isPressed) const {
    constexpr int kKeepsBall = 32, kGivesBall = 0;
    if (!regions->CheckFlag(best, TEAMONOFFENSEPOSITION)) return nullptr;
    if (best.weight < kEven + (isPressed ? kGivesBall : kKeepsBall)) return nullptr;
    return parentTeam->GetClosestPlayer(regions->RegionToWorldPos(best), ball->Owner());
}

/// The teammate for whom `worth` is highest, or nullptr if it is above 0 for nobody.
template <typename Worth>
SoccerPlayer* AiTestTeam::BestMate(const Worth& worth) const {
    SoccerPlayer* best = nullptr;
    float most = 0;
    for (AiTestPlayer* mate : OutfieldPlayers()) {
        const float his = worth(*mate);
        if (his <= most) continue;
        best = mate;
        most = his;
    }
    return best;
}

/// Prefers unmarked teammates with much room and `appeal`. The ball never rolls past his own goal, nor to a teammate
/// beside it, who would run into the goal with the ball.
SoccerPlayer* AiTestTeam::TeammateNearKeeper() const {
    constexpr float kNearest = 15, kFarthest = 55, kRoom = 11, kGap = 6, kBesideMiddle = 1;
    const Vec3 from = ball->Position();
    return BestMate([&](const AiTestPlayer& mate) -> float {
        const Vec3 to = mate.Position();
        const float length = glm::distance(from, to), room = RoomAround(to);
        const bool isInReach = length >= kNearest && length <= kFarthest && Advance(to) >= Advance(from);
        const bool passesGoal = std::abs(from.z) > kBesideMiddle && from.z * to.z < 0;
        if (!isInReach || passesGoal || room < kRoom || PassLaneGap(from, to) < kGap) return 0;
        return room + mate.offer.appeal;
    });
}

/// A long ball flies above all opponents in its way, except those right in front of the goalkeeper.
SoccerPlayer* AiTestTeam::TeammateFarFromKeeper() const {
    constexpr float kNearest = 55, kFarthest = 95, kClimb = 12, kBody = 2;
    const Vec3 from = ball->Position();
    return BestMate([&](const AiTestPlayer& mate) -> float {
        const Vec3 to = mate.Position();
        const float length = glm::distance(from, to);
        const bool isInReach = length >= kNearest && length <= kFarthest && Advance(to) >= Advance(from);
        if (!isInReach || PassLaneGap(from, from + Normalized(Flat(to - from)) * kClimb) < kBody) return 0;
        return RoomAround(to);
    });
}

/// The sum of the ground that a pass gains, the room around the teammate, the gap along the way to him, the club's
/// preference and his `appeal`.
float AiTestTeam::WorthOfPass(Vec3 from, const AiTestPlayer& mate) const {
    constexpr float kNearest = 8, kFarthest = 50, kRoom = 2, kMuchRoom = 15, kGap = 0.5f, kWideGap = 8;
    constexpr float kCross = 60, kNever = -1000;
    const Vec3 to = mate.Position();
    const float length = glm::distance(from, to);
    if (length < kNearest || length > kFarthest) return kNever;
    const float room = std::min(RoomAround(to), kMuchRoom);
    if (IsCross(from, to)) return kCross + room + mate.offer.appeal;
    const float gap = std::min({PassLaneGap(from, to), PassLaneGap(from, EndOfPass(mate)), kWideGap});
    if (room < kRoom || gap < kGap) return kNever;
    return PositionValue(to) - PositionValue(from) + room + gap + StyleBonus(from, to) + mate.offer.appeal;
}

float AiTestTeam::RoomAround(Vec3 point) const {
    float room = std::numeric_limits<float>::max();
    for (const SoccerPlayer* opponent : FieldPlayers(Opponents()->Players())) {
        room = std::min(room, glm::distance(opponent->Position(), point));
    }
    return room;
}

Vec3 AiTestTeam::EndOfPass(const SoccerPlayer& receiver) {
    constexpr float kLead = 10;
    return receiver.Position() + receiver.Forward() * (receiver.Controller()->IsMoving() ? kLead : 0);
}

float AiTestTeam::PassLaneGap(Vec3 from, Vec3 to) const {
    constexpr float kTimeToClose = 0.1f;  // how much the gap shrinks per unit that the ball rolls
    const float length = glm::distance(Flat(from), Flat(to));
    const Vec3 way = Normalized(Flat(to - from));
    float gap = std::numeric_limits<float>::max();
    for (const SoccerPlayer* opponent : FieldPlayers(Opponents()->Players())) {
        const auto off = FootballMath::OffsetOf(opponent->Position(), from, way);
        if (off.ahead > 0 && off.ahead <= length) gap = std::min(gap, off.aside - kTimeToClose * off.ahead);
    }
    return gap;
}

/// How promising a place is for a carrier: the closer to the point from which goals are scored, the better. All places
/// around that point are equal.
float AiTestTeam::PositionValue(Vec3 point) const {
    constexpr float kAround = 25, kAcross = 0.5f;
    return -std::max(glm::length(Vec2(Advance(point) - kShootingSpot, point.z * kAcross)), kAround);
}

bool AiTestTeam::IsCrossingPosition(Vec3 from) const {
    constexpr float kWingBegins = 45;
    return Advance(from) > kWingBegins && std::abs(from.z) > kBoxHalfWidth;
}

bool AiTestTeam::IsCross(Vec3 from, Vec3 to) const {
    constexpr float kBoxBegins = 65;
    return IsCrossingPosition(from) && Advance(to) > kBoxBegins && std::abs(to.z) < kBoxHalfWidth;
}

/// How well a pass suits the club's habits. What one pass gains, another one loses, so that no club passes more readily
/// than others.
float AiTestTeam::StyleBonus(Vec3 from, Vec3 to) const {
    constexpr float kWing = 0.7f, kLength = 1.5f;         // per unit
    constexpr float kWingBegins = 15, kUsualLength = 31;  // where the preference changes its sign
    const PlayingStyle here = StyleAt(from);
    return kWing * (here.wing * to.z - std::abs(here.wing) * kWingBegins) +
           kLength * here.length * (glm::distance(from, to) - kUsualLength);
}

}  // namespace Corvane::KeldarFootball::AI::v2
