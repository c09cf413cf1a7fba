// Part of AiTestTeam: what it is worth to pass to each team-mate.

#include "game/ai/AiTestTeam.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/GameBase.h"
#include "game/pitch/flight/FootballMath.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball::AI::v2 {

namespace {
constexpr int kEven = 60;  // the weight of a pass that gains nothing and costs nothing
constexpr float kBoxHalfWidth = 22;
}  // namespace

/// Writes into the cell of each team-mate what a pass to him is worth. These weights hold against those of the goal.
void AiTestTeam::WeighPasses() const {
    const Vec3 from = ball->Owner()->Position();
    for (const AiTestPlayer* mate : Mates()) {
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

/// The team-mate who is worth most; none if nobody is worth more than 0.
template <typename Worth>
SoccerPlayer* AiTestTeam::BestMate(const Worth& worth) const {
    SoccerPlayer* best = nullptr;
    float most = 0;
    for (AiTestPlayer* mate : Mates()) {
        const float his = worth(*mate);
        if (his <= most) continue;
        best = mate;
        most = his;
    }
    return best;
}

/// Among those who are free it is the one whom the keeper has most in mind. The ball never rolls past his own goal, nor
/// to somebody beside it, who would run into the goal with it.
SoccerPlayer* AiTestTeam::MateNearKeeper() const {
    constexpr float kNearest = 15, kFarthest = 55, kRoom = 11, kGap = 6, kBesideMiddle = 1;
    const Vec3 from = ball->Position();
    return BestMate([&](const AiTestPlayer& mate) -> float {
        const Vec3 to = mate.Position();
        const float length = glm::distance(from, to), room = RoomAround(to);
        const bool isInReach = length >= kNearest && length <= kFarthest && Advance(to) >= Advance(from);
        const bool passesGoal = std::abs(from.z) > kBesideMiddle && from.z * to.z < 0;
        if (!isInReach || passesGoal || room < kRoom || GapBetween(from, to) < kGap) return 0;
        return room + mate.offer.appeal;
    });
}

/// A long ball flies above all who stand in its way, but for those right before the keeper.
SoccerPlayer* AiTestTeam::MateFarFromKeeper() const {
    constexpr float kNearest = 55, kFarthest = 95, kClimb = 12, kBody = 2;
    const Vec3 from = ball->Position();
    return BestMate([&](const AiTestPlayer& mate) -> float {
        const Vec3 to = mate.Position();
        const float length = glm::distance(from, to);
        const bool isInReach = length >= kNearest && length <= kFarthest && Advance(to) >= Advance(from);
        if (!isInReach || GapBetween(from, from + Normalized(Flat(to - from)) * kClimb) < kBody) return 0;
        return RoomAround(to);
    });
}

/// Adds up the ground that a pass gains, the room around the mate and around the way to him, the taste of the club, and
/// how much the carrier has the mate in mind.
float AiTestTeam::WorthOfPass(Vec3 from, const AiTestPlayer& mate) const {
    constexpr float kNearest = 8, kFarthest = 50, kRoom = 2, kMuchRoom = 15, kGap = 0.5f, kWideGap = 8;
    constexpr float kCross = 60, kNever = -1000;
    const Vec3 to = mate.Position();
    const float length = glm::distance(from, to);
    if (length < kNearest || length > kFarthest) return kNever;
    const float room = std::min(RoomAround(to), kMuchRoom);
    if (IsCross(from, to)) return kCross + room + mate.offer.appeal;
    const float gap = std::min({GapBetween(from, to), GapBetween(from, EndOfPass(mate)), kWideGap});
    if (room < kRoom || gap < kGap) return kNever;
    return Promise(to) - Promise(from) + room + gap + Liking(from, to) + mate.offer.appeal;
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

float AiTestTeam::GapBetween(Vec3 from, Vec3 to) const {
    constexpr float kTimeToClose = 0.1f;  // of the gap, for each unit that the ball has to go
    const float length = glm::distance(Flat(from), Flat(to));
    const Vec3 way = Normalized(Flat(to - from));
    float gap = std::numeric_limits<float>::max();
    for (const SoccerPlayer* opponent : FieldPlayers(Opponents()->Players())) {
        const auto off = FootballMath::OffsetOf(opponent->Position(), from, way);
        if (off.ahead > 0 && off.ahead <= length) gap = std::min(gap, off.aside - kTimeToClose * off.ahead);
    }
    return gap;
}

/// How promising a place is for whoever has the ball: the nearer to the spot from where goals are scored, the more, and
/// all places around that spot equally.
float AiTestTeam::Promise(Vec3 point) const {
    constexpr float kAround = 25, kAcross = 0.5f;
    return -std::max(glm::length(Vec2(Advance(point) - kShootingSpot, point.z * kAcross)), kAround);
}

bool AiTestTeam::IsForCross(Vec3 from) const {
    constexpr float kWingBegins = 45;
    return Advance(from) > kWingBegins && std::abs(from.z) > kBoxHalfWidth;
}

bool AiTestTeam::IsCross(Vec3 from, Vec3 to) const {
    constexpr float kBoxBegins = 65;
    return IsForCross(from) && Advance(to) > kBoxBegins && std::abs(to.z) < kBoxHalfWidth;
}

/// How much a pass is to the taste of the club. What it gains with one pass it loses with another, so that no club
/// passes more readily than others.
float AiTestTeam::Liking(Vec3 from, Vec3 to) const {
    constexpr float kWing = 0.7f, kLength = 1.5f;         // for each unit
    constexpr float kWingBegins = 15, kUsualLength = 31;  // where it changes its sign
    const Habits here = HabitsAt(from);
    return kWing * (here.wing * to.z - std::abs(here.wing) * kWingBegins) +
           kLength * here.length * (glm::distance(from, to) - kUsualLength);
}

}  // namespace Corvane::KeldarFootball::AI::v2
