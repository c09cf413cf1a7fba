#include "game/pitch/goal/Branka.h"

#include "engine/physics/Collider.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/ball/BallOwner.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/contracts/LevelRules.h"
#include "game/pitch/contracts/MatchRules.h"
#include "game/pitch/contracts/PitchLayers.h"
#include "game/pitch/goal/ZadnaSiet.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Branka> kBranka;
const ComponentRegistration<BehindGoal> kBehindGoal;
const ComponentRegistration<PenaltyArea> kPenaltyArea;

constexpr float kGroundHeight = 0.1f;  // height of the goalmouth's lower edge
constexpr size_t kMaxTrajectoryPoints = 200;
constexpr float kMinPrepareDelay = 0.2f;  // in seconds, until a goalkeeper notices that a shooter is winding up

bool IsPenalty() { return SetPiece::Current().kind == SetPiece::Penalty; }

}  // namespace

void Branka::Describe(Type<Branka>& type) {
    type.Fields<&Branka::fieldSide, &Branka::isReferenceGoal>();
    type.Field("brankarSpot", &Branka::brankarSpot).MarkOptional();
    type.Field("penaltyBoundary", &Branka::penaltyBoundary).MarkOptional();
    type.Field("zadnaSiet", &Branka::zadnaSiet).MarkOptional();
    type.Fields<&Branka::strafeDiameter>();
}

// ---- Lifecycle ----

void Branka::OnCreate() {
    if (const Collider* box = GetObject().Get<Collider>()) goalMouthBounds = box->WorldBounds();
    trajectoryPoints.reserve(kMaxTrajectoryPoints);
    SetCorners();
    UpdateGkReactionRange();
}

void Branka::OnStart() {
    MatchRules* match = MatchRules::Instance();
    Object* parent = GetObject().Parent();
    if (isReferenceGoal || !match || !parent) return;
    (parent->Position().x < 0 ? match->brankaL : match->brankaR) = parent;
}

void Branka::OnEnable() {
    if (isReferenceGoal) return;
    BallMovement::BallTrajectory.Subscribe<&Branka::OnBallTrajectory>(this);
    if (BallController* ball = BallController::Instance()) SubscribeTo(*ball);
}

void Branka::OnDisable() {
    BallMovement::BallTrajectory.Unsubscribe(this);
    if (BallController* ball = BallController::Instance()) ball->OwnerChanged.Unsubscribe(this);
}

void Branka::SubscribeTo(BallController& ball) {
    if (isReferenceGoal) return;
    ball.OwnerChanged.Unsubscribe(this);
    ball.OwnerChanged.Subscribe<&Branka::OnBallOwnerChanged>(this);
}

void Branka::UpdateGkReactionRange() {
    const Collider* sphere = penaltyBoundary ? penaltyBoundary->Get<Collider>() : nullptr;
    if (!sphere) return;
    const Vec3 scale = glm::abs(penaltyBoundary->Scale());
    gkReactionRange = std::abs(sphere->Radius()) * std::max({scale.x, scale.y, scale.z});
}

// ---- Geometry ----

void Branka::SetCorners() {
    const bool startsAtHighX = !isReferenceGoal && fieldSide == FieldSide::Left;
    const bool startsAtHighZ = isReferenceGoal && fieldSide == FieldSide::Right;
    const Vec3 size = goalMouthBounds.Size();
    const Vec3 first{startsAtHighX ? goalMouthBounds.max.x : goalMouthBounds.min.x,
                     std::max(goalMouthBounds.min.y, kGroundHeight),
                     startsAtHighZ ? goalMouthBounds.max.z : goalMouthBounds.min.z};
    const Vec3 across = isReferenceGoal ? Vec3(size.x, 0, 0) : Vec3(0, 0, size.z);
    const Vec3 up{0, size.y, 0};
    corners = {first, first + across, first + up, first + across + up};
}

Vec3 Branka::GetCorner(int index) const { return index < 0 || index > 3 ? kZero : corners[size_t(index)]; }

bool Branka::IsGoalX(Vec3 position, bool includePosts) const {
    Vec3 clampedPosition;
    return IsGoalX(position, includePosts, clampedPosition);
}

bool Branka::IsGoalX(Vec3 position, bool includePosts, Vec3& clampedPosition) const {
    const float thickness = includePosts ? goalMouthBounds.Size().x / 2 : 0;
    const float line = GetObject().Position().x - thickness * OutwardSign(fieldSide);
    clampedPosition = position;
    if ((position.x - line) * OutwardSign(fieldSide) < 0) return false;
    clampedPosition.x = line;
    return true;
}

std::optional<Vec3> Branka::IntersectX(Vec3 from, Vec3 to, float addOffset, bool includePosts) const {
    const float offset = addOffset + (includePosts ? goalMouthBounds.Size().x / 2 : 0);
    const float line = GetObject().Position().x - offset * OutwardSign(fieldSide);
    return fieldSide == FieldSide::Left ? FootballMath::PriesecnikX(from, to, line)
                                        : FootballMath::PriesecnikX(to, from, line);
}

bool Branka::IsGoal(Vec3 position) const {
    return position.z >= goalMouthBounds.min.z && position.z <= goalMouthBounds.max.z && position.y >= 0 &&
           position.y <= goalMouthBounds.max.y;
}

std::optional<Vec3> Branka::LineIntersection(Vec3 point, Vec3 direction) const {
    return FootballMath::LineLineIntersection({point.x, kGroundHeight, point.z}, direction, corners[0],
                                              corners[1] - corners[0]);
}

// ---- The goalkeeper ----

void Branka::SetBrankar(BallOwner* keeper) { mojBrankar = keeper; }

Vec3 Branka::BrankarSpot() const { return brankarSpot ? brankarSpot->Position() : GetObject().Position(); }

float Branka::BrankarAngle() const {
    const float yaw = brankarSpot ? brankarSpot->Heading() : Yaw(Forward());
    return yaw < 0 ? yaw + 360 : yaw;
}

/// The controller of this goal's goalkeeper, or nullptr if there is no goalkeeper or only a placeholder.
IBrankarController* Branka::KeeperController() const {
    const bool isReal = mojBrankar && !mojBrankar->isDummy;
    return isReal ? dynamic_cast<IBrankarController*>(mojBrankar->Controller()) : nullptr;
}

void Branka::OnPenaltyAreaEnter() {
    if (IBrankarController* keeper = KeeperToNotify()) keeper->AddTarget();
}
void Branka::OnPenaltyAreaExit() {
    if (IBrankarController* keeper = KeeperToNotify()) keeper->RemoveTarget();
}
void Branka::OnBallOwnerChanged(BallOwner* owner) {
    if (IBrankarController* keeper = KeeperToNotify()) keeper->BallOwnerChanged(owner);
}

// ---- Kicks towards this goal ----

void Branka::OnBallTrajectory(const BallKick& kick) {
    if (!IsRelevant(kick)) return;
    if (!kick.isBeforeShot || kick.beforeShotTime <= 0) return Predict(kick);
    if (kick.beforeShotTime >= kMinPrepareDelay && !pendingPrediction)
        pendingPrediction = StartRoutine(PredictLater(kick));
}

bool Branka::IsRelevant(const BallKick& kick) const {
    constexpr float kMinSpeed = 12;
    const BallController* ball = BallController::Instance();
    if (!ball || !KeeperController()) return false;
    const bool isOwnTeamsBall =
        ball->HasOwner() && Team::IsSameTeam(ball->Owner()->ParentTeam(), mojBrankar->ParentTeam());
    if (kick.isBeforeShot && isOwnTeamsBall) return false;
    if (glm::dot(kick.velocity, Forward()) >= 0) return false;
    return glm::length(kick.velocity) > kMinSpeed || IsPenalty();
}

/// Predicts the flight of a kick after a short delay, which simulates the goalkeeper's reaction time.
Routine Branka::PredictLater(BallKick kick) {
    co_await Seconds(kMinPrepareDelay);
    pendingPrediction = nullptr;
    Predict(kick);
}

void Branka::Predict(const BallKick& kick) {
    StopRoutine(pendingPrediction);  // cancels a delayed prediction
    pendingPrediction = nullptr;
    const Prediction prediction = PredictTrajectory(kick.startPosition, kick.velocity, kick.kickType);
    IBrankarController* keeper = KeeperController();
    if (!keeper) return;
    keeper->SetFocusPoint({.point = prediction.hitPosition,
                           .timeToGoal = prediction.time,
                           .shotPower = kick.shotPower,
                           .isGoal = prediction.isGoal,
                           .cezBranu = prediction.cezBranu,
                           .canMiss = true,
                           .isPrepare = kick.isBeforeShot});
}

/// The point where the goalkeeper can intercept a kick by moving sideways, or nullopt if there is none.
std::optional<Vec3> Branka::IntersectWithGoalkeeper(Vec3 start, Vec3 velocity) const {
    if (!mojBrankar) return std::nullopt;
    const Vec3 from = Flat(start), direction = Flat(velocity), keeper = Flat(mojBrankar->Position());
    const Vec3 perpendicular = glm::cross(kUp, Normalized(from - keeper));
    const auto crossing = FootballMath::LineLineIntersection(from, direction, keeper, perpendicular);
    if (!crossing) return std::nullopt;
    const Vec3 nearest = FootballMath::ClosestPointOnLine(keeper, from, from + direction);
    return glm::distance(*crossing, from) > glm::distance(nearest, from) ? nearest : *crossing;
}

/// Follows a predicted flight up to the goal line, and determines where the goalkeeper should meet the ball.
class Branka::FlightTracker {
public:
    FlightTracker(const Branka& goal, Vec3 from, Vec3 velocity)
        : goal(goal), from(from), last(from), intercept(goal.IntersectWithGoalkeeper(from, velocity)) {
        if (intercept) reach = glm::distance(*intercept, Flat(from));
    }

    /// Adds the next point of the flight. Returns true once the ball has crossed the goal line.
    bool AddPoint(Vec3 next) {
        if (goal.IsGoalX(next)) return prediction.cezBranu = true;
        if (intercept && !hit && glm::distance(Flat(next), Flat(from)) >= reach) {
            hit = FootballMath::LinePlaneIntersection(last, next - last, kRight, *intercept).value_or(from);
        }
        last = next;
        return false;
    }

    Prediction Finish(float time) {
        constexpr float kFurthest = 99.12f;  // a goalkeeper can't meet the ball behind his goal line
        prediction.time = time;
        prediction.isGoal = prediction.cezBranu && goal.IsGoal(last);
        prediction.hitPosition = hit.value_or(last);
        prediction.hitPosition.x = std::clamp(prediction.hitPosition.x, -kFurthest, kFurthest);
        return prediction;
    }

private:
    const Branka& goal;
    Vec3 from, last;
    std::optional<Vec3> intercept, hit;
    float reach = 0;
    Prediction prediction;
};

Branka::Prediction Branka::PredictTrajectory(Vec3 position, Vec3 velocity, KickType kickType) {
    FlightTracker tracker(*this, position, velocity);
    ClearTrajectory();
    const BallController* ball = BallController::Instance();
    const BallPhysicsProperties properties =
        ball ? ball->Movement()->DefaultPhysicsProperties() : BallPhysicsProperties();
    const auto end =
        BallTrajectory(properties, kickType)
            .KdeSkonci(
                position, velocity, [this](const BallTrajectoryPoint& point) { AddTrajectoryPoint(point); },
                [&](Vec3 next) { return tracker.AddPoint(next); });
    return tracker.Finish(end.time);
}

Branka::Prediction Branka::PredictTrajectoryByData(Vec3 position, Vec3 velocity, float angle, float shotPower) {
    constexpr float kMinPower = 0.1f;
    const BallController* ball = BallController::Instance();
    if (!ball) return PredictTrajectory(position, velocity, KickType::Pass);
    FlightTracker tracker(*this, position, velocity);
    ClearTrajectory();
    const TrajectoryQuery table = ball->TrajectoryData().QueryData(angle, std::clamp(shotPower, kMinPower, 1.0f));
    const float step = ball->Movement()->DefaultPhysicsProperties().timeStep;
    const Vec3 start = Flat(position), direction = Normalized(Flat(velocity));
    float time = 0;
    for (Vec3 last = position;;) {
        time += step;
        const auto distance = table.QueryX(time, false), height = table.QueryY(time, false);
        if (!distance || !height) break;
        const Vec3 next = start + direction * *distance + kUp * (Core::BallZeroY + *height);
        if (tracker.AddPoint(next)) break;
        const Vec3 stepVelocity = (next - std::exchange(last, next)) / step;
        AddTrajectoryPoint({next, glm::dot(stepVelocity, stepVelocity), time, *height <= 0});
    }
    return tracker.Finish(time);
}

void Branka::ClearTrajectory() {
    trajectoryPoints.clear();
    oldestPointIndex = 0;
}

void Branka::AddTrajectoryPoint(const BallTrajectoryPoint& point) {
    if (trajectoryPoints.size() < kMaxTrajectoryPoints) return trajectoryPoints.push_back(point);
    trajectoryPoints[oldestPointIndex] = point;
    oldestPointIndex = (oldestPointIndex + 1) % kMaxTrajectoryPoints;
}

const BallTrajectoryPoint* Branka::GetClosestTrajectoryPoint(Vec3 position) const {
    const auto nearest = std::ranges::min_element(trajectoryPoints, {}, [&](const BallTrajectoryPoint& point) {
        return glm::distance(Flat(point.position), Flat(position));
    });
    return nearest == trajectoryPoints.end() ? nullptr : &*nearest;
}

// ---- Trigger volumes ----

void BehindGoal::Describe(Type<BehindGoal>& type) { type.Fields<&BehindGoal::branka>(); }

void PenaltyArea::Describe(Type<PenaltyArea>& type) { type.Fields<&PenaltyArea::branka>(); }

void PenaltyArea::OnTriggerEnter(const Contact& contact) {
    if (IsBall(contact)) branka->OnPenaltyAreaEnter();
}
void PenaltyArea::OnTriggerExit(const Contact& contact) {
    if (IsBall(contact) && !IsPenalty()) branka->OnPenaltyAreaExit();
}
bool PenaltyArea::IsBall(const Contact& contact) const {
    return contact.otherCollider.GetObject().Layer() == Layers::IndexOf(PitchLayers::BallGoalTrigger);
}

}  // namespace Corvane::KeldarFootball
