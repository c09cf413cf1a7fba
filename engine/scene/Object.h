#pragma once

#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/LayoutRect.h"

namespace Corvane::Engine {

class Scene;
class World;

/// Maps the names of layers to numbers from 0 to 31. "Default" is 0, and each new name gets the next free number.
class Layers {
public:
    static int IndexOf(std::string_view name);
    static uint32_t Mask(std::initializer_list<std::string_view> names);
    static constexpr uint32_t kAll = ~0u;
};

/// Computes an object's local transform on demand.
class LazyTransform {
public:
    virtual void Apply() = 0;

protected:
    ~LazyTransform() = default;
};

/// An object in the world. It has a transform, a name, children, and components that define its behaviour.
class Object final : public Entity {
public:
    const std::string& Name() const { return name; }
    void SetName(std::string_view value) { name = value; }
    const std::string& Tag() const { return tag; }
    void SetTag(std::string_view value) { tag = value; }
    int Layer() const { return layer; }
    void SetLayer(int value) { layer = value; }

    World& GetWorld() const { return world; }
    /// The scene that the object belongs to, or nullptr for persistent objects, which outlive scenes.
    Scene* GetScene() const;

    /// Whether the object itself is set to active, regardless of its parents.
    bool IsLocallyActive() const { return isLocallyActive; }
    /// True if the object and all its parents are set to active.
    bool IsActive() const { return isActive; }
    void SetActive(bool value);

    // ---- Parents and children ----

    Object* Parent() const { return parent; }
    const std::vector<Object*>& Children() const { return children; }
    /// Moves the object to another parent, or to the top level if `newParent` is nullptr. If `keepWorldTransform` is
    /// true, the object stays where it is in the world. Otherwise, it keeps its transform relative to the parent.
    void SetParent(Object* newParent, bool keepWorldTransform = true);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    /// Finds a child by name, or a descendant by path ("Panel/Label"). Returns nullptr if there is none.
    Object* Find(std::string_view path) const;
    Object* FindDescendant(std::string_view childName) const;
    bool IsInSubtreeOf(const Object& root) const;

    // ---- Transform ----

    Vec3 LocalPosition() const;
    Quat LocalRotation() const;
    Vec3 LocalScale() const { return localScale; }
    void SetLocalPosition(Vec3 value);
    void SetLocalRotation(Quat value);
    void SetLocalScale(Vec3 value);

    Vec3 Position() const { return Vec3(WorldMatrix()[3]); }
    Quat Rotation() const {
        if (!isWorldMatrixValid) UpdateWorldMatrix();
        return worldRotation;
    }
    Vec3 Scale() const;
    void SetPosition(Vec3 value);
    void SetRotation(Quat value);
    void SetPositionAndRotation(Vec3 position, Quat rotation);

    Vec3 Forward() const { return Rotation() * kForward; }
    Vec3 Right() const { return Rotation() * kRight; }
    Vec3 Up() const { return Rotation() * kUp; }
    float Heading() const { return Yaw(Forward()); }

    /// Makes `source` compute the local transform lazily, when it is next read or changed.
    void SetLazyTransform(LazyTransform& source);
    void ResolveTransform() const;

    const Mat4& WorldMatrix() const {
        if (!isWorldMatrixValid) UpdateWorldMatrix();
        return worldMatrix;
    }
    /// A counter that is incremented when the world transform changes. Several changes count as one until the world
    /// matrix is read.
    uint32_t TransformVersion() const { return transformVersion; }
    Vec3 PointToWorld(Vec3 point) const { return Vec3(WorldMatrix() * Vec4(point, 1)); }
    Vec3 PointToLocal(Vec3 point) const { return Vec3(InverseWorldMatrix() * Vec4(point, 1)); }
    /// The layout rectangle of a UI object, or nullptr for all other objects.
    LayoutRect* GetLayoutRect() const { return rect.get(); }
    LayoutRect& AddLayoutRect();

    // ---- Components ----

    template <class T>
    T& Add() {
        return static_cast<T&>(Add(ComponentTypeOf<T>()));
    }
    Component& Add(const ComponentType& type);

    /// The object's first component of type T, or nullptr. T can also be a base class or an interface.
    template <class T>
    T* Get() const {
        for (const auto& component : components) {
            if (component->isRemoved) continue;
            if (T* found = component->template As<T>()) return found;
        }
        return nullptr;
    }
    /// The first component of type T on the object or its nearest ancestor that has one, or nullptr.
    template <class T>
    T* GetInParents() const {
        for (const Object* ancestor = this; ancestor; ancestor = ancestor->parent) {
            if (T* found = ancestor->Get<T>()) return found;
        }
        return nullptr;
    }
    /// The first component of type T on the object or its descendants, or nullptr. Includes inactive objects by
    /// default.
    template <class T>
    T* GetInChildren(bool includeInactive = true) const {
        if (!includeInactive && !isActive) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const Object* child : children) {
            if (child->isDestroyed) continue;
            if (T* found = child->GetInChildren<T>(includeInactive)) return found;
        }
        return nullptr;
    }
    /// Calls `function` for every component of type T on the object and its descendants.
    template <class T, class Function>
    void ForEach(Function&& function) const {
        for (size_t i = 0; i < components.size(); ++i) {
            if (components[i]->isRemoved) continue;
            if (T* found = components[i]->template As<T>()) function(*found);
        }
        for (size_t i = 0; i < children.size(); ++i) {
            if (!children[i]->isDestroyed) children[i]->template ForEach<T>(function);
        }
    }
    template <class T>
    std::vector<T*> GetAllInChildren() const {
        std::vector<T*> all;
        ForEach<T>([&](T& found) { all.push_back(&found); });
        return all;
    }
    std::span<const std::unique_ptr<Component>> Components() const { return components; }
    /// Disables a component immediately, and deletes it at the end of the frame.
    void Remove(Component& component);

    /// Deactivates the object and its descendants immediately, and deletes them at the end of the frame.
    void Destroy();
    bool IsDestroyed() const { return isDestroyed; }

    explicit Object(World& world);  // only for World, which owns all objects
    ~Object() override;

private:
    friend class Component;
    friend class LayoutRect;
    friend class World;

    void InvalidateTransform();
    void UpdateWorldMatrix() const;
    const Mat4& InverseWorldMatrix() const;
    void PropagateActive();
    void CreateTree();
    void EnableTree();
    void DisableTree();
    void DestroyTree();
    bool IsInDestroyedTree() const { return isDestroyed || (parent && parent->IsInDestroyedTree()); }
    void Enable(Component& component);
    void UpdateActive();

    World& world;
    std::string name, tag;
    int layer = 0;
    Scene* scene = nullptr;  // only set on root objects, see GetScene()
    Object* parent = nullptr;
    std::vector<Object*> children;
    std::vector<std::unique_ptr<Component>> components;
    std::unique_ptr<LayoutRect> rect;

    Vec3 localPosition{0};
    Quat localRotation{1, 0, 0, 0};
    Vec3 localScale{1};
    // worldMatrix and worldRotation are updated together. The inverse is only computed when it is needed.
    mutable Mat4 worldMatrix{1}, inverseWorldMatrix{1};
    mutable Quat worldRotation{1, 0, 0, 0};
    mutable bool isWorldMatrixValid = false, isInverseValid = false;
    mutable LazyTransform* lazyTransform = nullptr;  // nullptr once it has been applied
    uint32_t transformVersion = 0;

    bool isLocallyActive = true;
    bool isActive = false;
    bool isDestroyed = false;
    bool isAssembled = false;  // false while the object is being built, when its components aren't called yet
    size_t storageIndex = 0;   // index in the world's list of objects
};

template <class T>
T* GetObjectOrComponent(Object& object) {
    if constexpr (std::is_same_v<T, Object>) {
        return &object;
    } else {
        return object.Get<T>();
    }
}

}  // namespace Corvane::Engine
