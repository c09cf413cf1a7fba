#include "engine/scene/Object.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

int Layers::IndexOf(std::string_view name) {
    static std::vector<std::string> names{"Default"};
    const auto found = std::ranges::find(names, name);
    if (found == names.end()) {
        if (names.size() == 32) Fail("there are only 32 layers");
        names.emplace_back(name);
        return int(names.size()) - 1;
    }
    return int(found - names.begin());
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (const std::string_view name : names) mask |= 1u << IndexOf(name);
    return mask;
}

Object::Object(World& world) : world(world) {}
Object::~Object() = default;

Scene* Object::GetScene() const { return parent ? parent->GetScene() : scene; }

// ---- Lifecycle ----

void Object::SetActive(bool value) {
    if (isLocallyActive == value) return;
    isLocallyActive = value;
    UpdateActive();
}

void Object::UpdateActive() {
    if (!isAssembled || isDestroyed) return;
    const bool shouldBeActive = isLocallyActive && (!parent || parent->isActive);
    if (shouldBeActive == isActive) return;
    PropagateActive();
    if (shouldBeActive) {
        CreateTree();
        EnableTree();
    } else {
        DisableTree();
    }
}

void Object::PropagateActive() {
    isActive = isLocallyActive && !isDestroyed && (!parent || parent->isActive);
    for (Object* child : children) child->PropagateActive();
}

// Lifecycle functions may add, move and destroy objects, so these loops check the size on each iteration.

void Object::CreateTree() {
    if (!isActive) return;
    for (size_t i = 0; i < components.size() && isActive; ++i) {
        Component& component = *components[i];
        if (component.isCreated || component.isRemoved) continue;
        component.isCreated = true;
        component.OnCreate();
    }
    for (size_t i = 0; i < children.size(); ++i) children[i]->CreateTree();
}

void Object::EnableTree() {
    if (!isActive) return;
    for (size_t i = 0; i < components.size() && isActive; ++i) Enable(*components[i]);
    for (size_t i = 0; i < children.size(); ++i) children[i]->EnableTree();
}

void Object::Enable(Component& component) {
    if (component.isActive || !component.isEnabled || component.isRemoved || !component.isCreated) return;
    component.isActive = true;
    if (!component.isStarted) world.unstartedComponents.emplace_back(&component);
    component.OnEnable();
}

void Object::DisableTree() {
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (std::exchange(component.isActive, false)) component.OnDisable();
        component.StopAllRoutines();
    }
    for (size_t i = 0; i < children.size(); ++i) {
        if (!children[i]->isActive) children[i]->DisableTree();
    }
}

/// Calls OnDestroy on all components of the object and its descendants. Children that are already marked as destroyed
/// are included, because they are deleted together with this object.
void Object::DestroyTree() {
    for (size_t i = 0; i < components.size(); ++i) {
        Component& component = *components[i];
        if (component.isCreated && !component.isRemoved) component.OnDestroy();
    }
    for (size_t i = 0; i < children.size(); ++i) children[i]->DestroyTree();
}

Component& Object::Add(const ComponentType& type) {
    const auto [created, concrete] = type.create();
    Component& component = *components.emplace_back(created);
    component.object = this;
    component.type = &type;
    component.mostDerivedPointer = concrete;
    world.AddToBucket(component);
    if (isActive) {
        component.isCreated = true;
        component.OnCreate();
        Enable(component);
    }
    return component;
}

void Object::Remove(Component& component) {
    if (component.isRemoved) return;
    if (std::exchange(component.isActive, false)) component.OnDisable();
    component.StopAllRoutines();
    component.isRemoved = true;
    world.removedComponents.emplace_back(&component);
}

void Object::Destroy() {
    if (isDestroyed) return;
    world.destroyedObjects.emplace_back(this);
    isDestroyed = true;
    const bool wasActive = isActive;
    PropagateActive();
    if (wasActive) DisableTree();
}

// ---- Parents and children ----

void Object::SetParent(Object* newParent, bool keepWorldTransform) {
    if (newParent == parent) return;
    if (newParent && newParent->IsInSubtreeOf(*this))
        Fail("\"" + name + "\" cannot become a child of itself or of its descendants");
    ++world.parentChangeCount;
    const Vec3 position = Position(), scale = Scale();
    const Quat rotation = Rotation();
    Scene* oldScene = GetScene();

    if (parent) {
        std::erase(parent->children, this);
    } else {
        world.RemoveFromScene(*this);
    }
    parent = newParent;
    if (parent) {
        parent->children.push_back(this);
    } else {
        world.AddToScene(*this, oldScene);
    }

    InvalidateTransform();
    if (keepWorldTransform) {
        SetPositionAndRotation(position, rotation);
        const Vec3 parentScale = parent ? parent->Scale() : kOne;
        SetLocalScale(scale / glm::mix(parentScale, kOne, glm::equal(parentScale, kZero)));
    }
    UpdateActive();
}

int Object::SiblingIndex() const {
    const auto& siblings = parent ? parent->children : world.SiblingRoots(*this);
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    auto& siblings = parent ? parent->children : world.SiblingRoots(*this);
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

Object* Object::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    for (Object* child : children) {
        if (child->name != path.substr(0, slash) || child->isDestroyed) continue;
        Object* found = slash == path.npos ? child : child->Find(path.substr(slash + 1));
        if (found) return found;
    }
    return nullptr;
}

Object* Object::FindDescendant(std::string_view childName) const {
    if (Object* found = Find(childName)) return found;
    for (const Object* child : children) {
        if (child->isDestroyed) continue;
        if (Object* found = child->FindDescendant(childName)) return found;
    }
    return nullptr;
}

bool Object::IsInSubtreeOf(const Object& root) const {
    for (const Object* object = this; object; object = object->parent) {
        if (object == &root) return true;
    }
    return false;
}

// ---- Transform ----

void Object::InvalidateTransform() {
    if (!isWorldMatrixValid) return;  // the matrices of all children are then invalid, too
    isWorldMatrixValid = false;
    ++transformVersion;
    ++world.transformChangeCount;
    for (Object* child : children) child->InvalidateTransform();
}

void Object::SetLazyTransform(LazyTransform& source) {
    lazyTransform = &source;
    InvalidateTransform();
}

void Object::ResolveTransform() const {
    if (lazyTransform) std::exchange(lazyTransform, nullptr)->Apply();
}

Vec3 Object::LocalPosition() const {
    ResolveTransform();
    return rect ? Vec3(rect->PivotInParent(), localPosition.z) : localPosition;
}

Quat Object::LocalRotation() const {
    ResolveTransform();
    return localRotation;
}

void Object::SetLocalPosition(Vec3 value) {
    ResolveTransform();
    if (rect) rect->position += Vec2(value) - rect->PivotInParent();
    localPosition = value;
    InvalidateTransform();
}

void Object::SetLocalRotation(Quat value) {
    ResolveTransform();
    localRotation = value;
    InvalidateTransform();
}

void Object::SetLocalScale(Vec3 value) {
    localScale = value;
    InvalidateTransform();
}

void Object::UpdateWorldMatrix() const {
    worldMatrix = Compose(LocalPosition(), LocalRotation(), localScale);
    worldRotation = localRotation;
    if (parent) {
        worldMatrix = parent->WorldMatrix() * worldMatrix;
        worldRotation = parent->worldRotation * worldRotation;
    }
    isWorldMatrixValid = true;
    isInverseValid = false;
}

const Mat4& Object::InverseWorldMatrix() const {
    const Mat4& matrix = WorldMatrix();
    if (!std::exchange(isInverseValid, true)) inverseWorldMatrix = glm::inverse(matrix);
    return inverseWorldMatrix;
}

Vec3 Object::Scale() const { return parent ? parent->Scale() * localScale : localScale; }

void Object::SetPosition(Vec3 value) { SetLocalPosition(parent ? parent->PointToLocal(value) : value); }
void Object::SetRotation(Quat value) {
    SetLocalRotation(parent ? glm::normalize(glm::inverse(parent->Rotation()) * value) : value);
}
void Object::SetPositionAndRotation(Vec3 position, Quat rotation) {
    SetPosition(position);
    SetRotation(rotation);
}

LayoutRect& Object::AddLayoutRect() {
    if (!rect) {
        rect = std::make_unique<LayoutRect>(*this);
        InvalidateTransform();
    }
    return *rect;
}

}  // namespace Corvane::Engine
