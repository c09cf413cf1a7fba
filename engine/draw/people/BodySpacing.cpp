#include "engine/draw/people/BodySpacing.h"

#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {

const ComponentRegistration<Post> kPost;

/// A point in the upper body or head, `height` above the pelvis.
Vec3 PointAbovePelvis(const Pose& pose, float height) {
    return pose.pelvisPosition + FromEuler(pose.pelvisRotation + pose.spineRotation / 2.0f) * kUp * height;
}

/// Calls a function for each other body whose object is at most `distance` away.
template <class Function>
void ForEachNearby(const BodySpacing& body, float distance, Function&& function) {
    const Vec3 position = body.GetObject().Position();
    body.GetWorld().ForEach<BodySpacing>([&](const BodySpacing& other) {
        if (&other != &body && SquaredDistance(other.GetObject().Position(), position) <= distance * distance)
            function(other);
    });
}

}  // namespace

/// How far an upright body has to lean to the right (x) and forward (y), in degrees, to keep its head and shoulders
/// away from other bodies.
Vec2 BodySpacing::ComputeLeanAwayFromOthers(const Pose& pose) {
    constexpr float kRoom = 1.2f, kNear = 4, kShare = 0.7f, kMost = 16;
    constexpr float kAbovePelvis = 1.5f, kUpright = 2.6f;
    headPosition = PointAbovePelvis(pose, kAbovePelvis);
    if (headPosition.y < kUpright) return Vec2(0);
    const Object& body = GetObject();
    const Vec3 worldHead = body.PointToWorld(headPosition);
    Vec3 push(0);
    ForEachNearby(*this, kNear, [&](const BodySpacing& other) {
        const Vec3 away = worldHead - other.GetObject().PointToWorld(other.headPosition);
        push += Normalized(away) * std::max(kRoom - glm::length(away), 0.0f);
    });
    if (push == kZero) return Vec2(0);
    push = MoveTowards(kZero, push * (kShare / headPosition.y), Radians(kMost));
    return Vec2(glm::dot(push, body.Right()), glm::dot(push, body.Forward())) * Degrees(1);
}

Vec2 BodySpacing::UpdateLeanAwayFromOthers(const Pose& pose, float seconds) {
    constexpr float kTime = 0.05f;  // smoothing time in seconds
    if (seconds > 0)
        leanAwayFromOthers += (ComputeLeanAwayFromOthers(pose) - leanAwayFromOthers) * std::min(seconds / kTime, 1.0f);
    return leanAwayFromOthers;
}

void BodySpacing::TiltHeadAwayFromOthers(BoneMatrices& bones) {
    constexpr float kHeadWidth = 0.8f, kNear = 4, kMaxTilt = 35;  // in units and degrees
    const Mat4 neck = bones[size_t(Bone::Neck)];
    Mat4& head = bones[size_t(Bone::Head)];
    const Object& body = GetObject();
    displayedHead = head[3];
    Vec3 push(0);
    ForEachNearby(*this, kNear, [&](const BodySpacing& other) {
        const Vec3 away = displayedHead - body.PointToLocal(other.GetObject().PointToWorld(other.displayedHead));
        push += Normalized(away) * std::max(kHeadWidth - glm::length(away), 0.0f) / 2.0f;
    });
    const Vec3 upright = displayedHead - Vec3(neck[3]), axis = glm::cross(upright, push);
    if (axis == kZero) return;
    const float tilt = std::min(std::atan(glm::length(push) / glm::length(upright)), Radians(kMaxTilt));
    const Quat rotation = glm::angleAxis(tilt, Normalized(axis));
    head = glm::mat4_cast(rotation) * head;
    head[3] = Vec4(Vec3(neck[3]) + rotation * upright, 1);
}

/// How far the body has to move so that it doesn't overlap other bodies or posts now or within the next moment. If
/// other bodies make way, too, each body moves half of the distance.
Vec3 BodySpacing::ComputeSidestep() const {
    constexpr float kRoom = 1.15f, kRoomBesidePost = 0.5f, kNear = 6, kMost = 0.6f;
    constexpr float kForesight = 0.35f;  // in seconds
    Vec3 total(0);
    if (!canSidestep || !isUpright) return total;
    // Computes the sidestep that keeps a distance of `room` from an object, given the body's position and velocity
    // relative to the object.
    const auto sidestepFrom = [&](Vec3 offset, Vec3 relativeVelocity, Vec3 currentSidestep, float room) {
        const float timeToClosest =
            -glm::dot(offset, relativeVelocity) / std::max(glm::dot(relativeVelocity, relativeVelocity), 0.01f);
        const Vec3 closestOffset = offset + relativeVelocity * std::clamp(timeToClosest, 0.0f, kForesight);
        // Adding the current sidestep prevents the body from changing sides while it passes the object.
        return Normalized(closestOffset + currentSidestep) * std::max(room - glm::length(closestOffset), 0.0f);
    };
    const Vec3 worldChest = GetObject().PointToWorld(chestPosition);
    ForEachNearby(*this, kNear, [&](const BodySpacing& other) {
        if (!other.isUpright) return;
        const Vec3 offset = Flat(worldChest - other.GetObject().PointToWorld(other.chestPosition));
        total += sidestepFrom(offset, Flat(velocity - other.velocity), sidestep - other.sidestep, kRoom) *
                 (other.canSidestep ? 0.5f : 1.0f);
    });
    GetWorld().ForEach<Post>([&](const Post& post) {
        const Vec3 offset = Flat(worldChest - post.GetObject().Position());
        if (glm::dot(offset, offset) > kNear * kNear) return;
        total += sidestepFrom(offset, Flat(velocity), sidestep, post.radius + kRoomBesidePost);
    });
    return ClampLength(total, kMost);
}

bool BodySpacing::ApplySidestep(Pose& pose, Vec3 movement, float seconds) {
    constexpr float kChest = 0.8f, kLowestPelvis = 1, kMaxLean = 35;
    constexpr float kTime = 0.05f, kMaxSpeed = 5;  // smoothing time in seconds, and speed in units per second
    constexpr float kSeen = 0.01f;
    isUpright = pose.pelvisPosition.y > kLowestPelvis && std::abs(pose.pelvisRotation.z) < kMaxLean;
    chestPosition = PointAbovePelvis(pose, kChest);
    if (seconds > 0) {
        velocity = movement / seconds;
        const Vec3 missing = ComputeSidestep() - sidestep;
        sidestep += ClampLength(missing * std::min(seconds / kTime, 1.0f), kMaxSpeed * seconds);
    }
    if (glm::length(sidestep) < kSeen) return false;
    pose.Translate(glm::inverse(glm::mat3(GetObject().WorldMatrix())) * sidestep);
    return true;
}

}  // namespace Corvane::Engine
