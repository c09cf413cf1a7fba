#include "game/training/host/Target.h"

#include "engine/draw/Models.h"
#include "game/training/host/ContactProps.h"
#include "game/training/host/PratciseData.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Target> kTarget;
}

void Target::Describe(Type<Target>& type) {
    type.Fields<&Target::canBeKnockedOver, &Target::canBallPassThrough, &Target::impulseMult>();
    type.Field("painted", &Target::tintedModels).MarkOptional();
    type.Fields<&Target::color, &Target::hitColor>();
}

void Target::OnCreate() {
    parent = GetObject().GetInParents<PratciseData>();
    GetObject().ForEach<Body>([this](Body& body) { bodies.push_back(&body); });
    ShowHit(false);
}

void Target::Tint(Color tintColor, float glowStrength) {
    for (Model* model : tintedModels) {
        model->tint = tintColor;
        for (Material& material : model->materials) material.glow = Lerp(Color(0, 0, 0), tintColor, glowStrength);
    }
}

// ---- Position ----

void Target::SetDefaultPos(Vec3 position, Quat localRotation, bool blockMark) {
    defaultPosition = position;
    defaultRotation = localRotation;
    blockMarking = blockMark;
    hasDefaultPosition = true;
    ResetPosition();
}

/// Stands the target up again, and makes it immovable until its next Update.
void Target::ResetPosition() {
    GetObject().SetActive(true);
    for (Body* body : bodies) {
        body->SetKind(BodyKind::Kinematic);
        body->SetVelocity(kZero);
        body->SetAngularVelocity(kZero);
    }
    if (hasDefaultPosition) {
        GetObject().SetPosition(defaultPosition);
        GetObject().SetLocalRotation(defaultRotation);
    }
    isMarked = false;
    ShowHit(false);
}

bool Target::IsMoving() const {
    return std::ranges::any_of(bodies, [](const Body* body) { return body->IsActive() && !body->IsAsleep(); });
}

bool Target::HasFallen() const {
    constexpr float kMaxOffset = 1, kMaxTilt = 50;
    const Vec3 up = GetObject().LocalRotation() * kUp;
    return glm::length(Flat(GetObject().Position() - defaultPosition)) > kMaxOffset || AngleBetween(up, kUp) > kMaxTilt;
}

void Target::Update() {
    constexpr float kMoved = 1e-5f, kLowest = 0.1f;
    if (!canBeKnockedOver || !hasDefaultPosition) return;
    Object& object = GetObject();
    const bool hasMoved = glm::distance(object.Position(), lastPosition) >= kMoved ||
                          std::abs(glm::dot(object.Rotation(), lastRotation)) < 1 - kMoved;
    if (hasMoved) {
        if (!isMarked && HasFallen()) NotifyLevel();
        lastPosition = object.Position();
        lastRotation = object.Rotation();
    }
    for (Body* body : bodies) {
        if (body->Kind() != BodyKind::Dynamic) body->SetKind(BodyKind::Dynamic);
    }
    if (lastPosition.y < kLowest) object.SetPosition({lastPosition.x, kLowest, lastPosition.z});
}

// ---- Hits ----

void Target::ForceUpdateCounter() {
    if (!isMarked) NotifyLevel();
}

void Target::NotifyLevel() {
    isMarked = !blockMarking;
    if (isMarked) ShowHit(true);
    if (!parent) return;
    parent->UpdateCounter(GetObject().Position());
    parent->UpdateObject(GetObject());
}

void Target::KnockAway(Vec3 pusherPosition) {
    constexpr float kImpulse = 100;
    for (Body* body : bodies) body->AddImpulse(Normalized(Flat(GetObject().Position() - pusherPosition)) * kImpulse);
    ShowHit(true);
}

void Target::ApplyCollision(Vec3 point, Vec3 impulse) {
    if (auto* particles = GetObject().Get<CollisionParticles>()) particles->PlayAt(point);
    if (impulseMult <= 0) return;
    for (Body* body : bodies) body->AddImpulse(-impulse * impulseMult, point);
}

}  // namespace Corvane::KeldarFootball
