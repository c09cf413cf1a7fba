#include "engine/physics/Collider.h"

#include "engine/physics/Body.h"
#include "engine/physics/Broadphase.h"
#include "engine/physics/ContactTracker.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Collider> kCollider;
}

Collider::Collider() = default;
Collider::~Collider() = default;

void Collider::Describe(Type<Collider>& type) {
    type.Field("shape", &Collider::Shape, &Collider::SetShape);
    type.Field("trigger", &Collider::IsTrigger, &Collider::SetTrigger);
    type.Field("center", &Collider::Center, &Collider::SetCenter);
    type.Field("size", &Collider::Size, &Collider::SetSize);
    type.Field("radius", &Collider::Radius, &Collider::SetRadius);
    type.Field("height", &Collider::Height, &Collider::SetHeight);
    type.Field("axis", &Collider::HeightAxis, &Collider::SetHeightAxis);
    type.Field("bounciness", &Collider::Bounciness, &Collider::SetBounciness);
    type.Field("friction", &Collider::Friction, &Collider::SetFriction);
}

void Collider::OnEnable() { GetWorld().GetService<Physics>().broadphase->Add(*this); }

void Collider::OnDisable() {
    Physics& physics = GetWorld().GetService<Physics>();
    physics.contactTracker->RemoveContacts(*proxy);
    physics.broadphase->Remove(*this);
}

void Collider::OnShapeChanged() {
    if (IsActive()) GetWorld().GetService<Physics>().broadphase->InvalidateShape(*this);
}

void Collider::SetTrigger(bool value) {
    if (std::exchange(isTrigger, value) == value || !IsActive()) return;
    // Forget existing contacts, so that they are reported again as the new type (trigger or collision).
    GetWorld().GetService<Physics>().contactTracker->RemoveContacts(*proxy);
}

Bounds Collider::WorldBounds() const { return Broadphase::ComputeWorldShape(*this).GetBounds(); }
Vec3 Collider::ClosestPoint(Vec3 point) const { return Broadphase::ComputeWorldShape(*this).ClosestPoint(point); }
Body* Collider::GetBody() const { return GetObject().GetInParents<Body>(); }

Object& Collider::BodyOrOwnObject() const {
    const Body* body = GetBody();
    return body ? body->GetObject() : GetObject();
}

}  // namespace Corvane::Engine
