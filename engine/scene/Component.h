#pragma once

#include "engine/base/Routine.h"
#include "engine/scene/Type.h"

namespace Corvane::Engine {

class World;
struct ComponentType;

/// Base class for components, which define the behaviour of an object. Override the callbacks that you need.
class Component : public Entity {
public:
    // Lifecycle callbacks, in this order. When a scene is loaded or an object is cloned, OnCreate is called on all new
    // objects before OnEnable is called on any of them. OnStart is called shortly before the first Update, so that the
    // code that created the object can still set it up.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    /// Called on a clone after its registered fields have been copied. Override it to copy other data, such as
    /// generated meshes.
    virtual void OnCopy(const Component& /*original*/) {}

    // Called while the component is active: FixedUpdate in every fixed step, Update and LateUpdate in every frame.
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}

    // Called on all active objects when the app is paused or resumed, gains or loses focus, or quits.
    virtual void OnPause(bool /*isPaused*/) {}
    virtual void OnFocus(bool /*hasFocus*/) {}
    virtual void OnQuit() {}

    Object& GetObject() const { return *object; }
    World& GetWorld() const;
    const ComponentType& GetType() const { return *type; }
    /// A pointer to the component as its most derived type, which TypeInfo needs to access fields.
    void* MostDerivedPointer() const { return mostDerivedPointer; }
    /// Casts the component to T, which can also be a base class or an interface. Returns nullptr if the component isn't
    /// a T.
    template <class T>
    T* As();

    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    /// True if the component is enabled and its object is active in the scene.
    bool IsActive() const { return isActive; }

    /// Starts a coroutine, which runs immediately until it first waits. It is stopped when the component is removed or
    /// its object is deactivated.
    Ref<RunningRoutine> StartRoutine(Routine routine);
    void StopRoutine(RunningRoutine* routine);
    void StopAllRoutines();

    /// The scaled frame time in seconds.
    float DeltaTime() const;

private:
    friend class Object;
    friend class World;

    Object* object = nullptr;
    const ComponentType* type = nullptr;
    void* mostDerivedPointer = nullptr;
    bool isEnabled = true;
    bool isCreated = false;
    bool isActive = false;  // true from OnEnable until OnDisable
    bool isStarted = false;
    bool isRemoved = false;  // will be deleted at the end of the frame
};

/// Bit flags for the update functions that a component type overrides.
enum UpdateMask : uint8_t { kHasFixedUpdate = 1, kHasUpdate = 2, kHasLateUpdate = 4 };

/// Assigns each type a unique index, starting at 0, so that data about types can be stored in arrays.
class TypeIndex {
public:
    template <class T>
    static size_t Of() {
        return index<T>;
    }

private:
    static inline size_t count = 0;
    template <class T>
    static inline const size_t index = count++;
};

/// Runtime information about a component type: its fields and actions, how to create it, and which update functions it
/// overrides.
struct ComponentType {
    const TypeInfo* info = nullptr;
    /// Creates a component. Returns it both as a Component and as a pointer to its actual type.
    std::pair<Component*, void*> (*create)() = nullptr;
    uint8_t updateMask = 0;
    /// Cache for As(): the offset in bytes from the component to each type that it can be cast to, indexed by
    /// TypeIndex.
    mutable std::vector<ptrdiff_t> castOffsets = {};
    /// Computes and caches the offset for a cast of `component`, which is of this type.
    ptrdiff_t ComputeCastOffset(size_t typeIndex, Component& component, void* (*cast)(Component&)) const;
    static constexpr ptrdiff_t kNotComputed = PTRDIFF_MIN, kNotConvertible = PTRDIFF_MAX;
};

/// Like dynamic_cast, but faster, because the pointer offset is cached for each component type.
template <class T>
T* Component::As() {
    const size_t typeIndex = TypeIndex::Of<T>();
    const std::vector<ptrdiff_t>& offsets = type->castOffsets;
    ptrdiff_t offset = typeIndex < offsets.size() ? offsets[typeIndex] : ComponentType::kNotComputed;
    if (offset == ComponentType::kNotComputed) {
        const auto cast = [](Component& component) -> void* { return dynamic_cast<T*>(&component); };
        offset = type->ComputeCastOffset(typeIndex, *this, cast);
    }
    if (offset == ComponentType::kNotConvertible) return nullptr;
    return reinterpret_cast<T*>(reinterpret_cast<std::byte*>(this) + offset);
}

class ComponentTypes {
public:
    /// Finds a component type by its name. If several types share a name, the namespace is required, as in "UI.Team".
    /// Returns nullptr if the type is unknown or the name is ambiguous.
    static const ComponentType* Find(std::string_view name);
    static std::vector<const ComponentType*> All();

    /// Registers a component type. Aborts if another type has the same name and namespace.
    static void Add(const ComponentType& type);
};

template <class T>
constexpr uint8_t UpdateMaskOf() {
    uint8_t steps = 0;
    // If T doesn't override FixedUpdate, then &T::FixedUpdate is a pointer to a member of Component, not of T.
    if (!std::is_same_v<decltype(&T::FixedUpdate), void (Component::*)()>) steps |= kHasFixedUpdate;
    if (!std::is_same_v<decltype(&T::Update), void (Component::*)()>) steps |= kHasUpdate;
    if (!std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>) steps |= kHasLateUpdate;
    return steps;
}

template <class T>
const ComponentType& ComponentTypeOf() {
    static const ComponentType type{&InfoOf<T>(),
                                    [] {
                                        T* component = new T;
                                        return std::pair<Component*, void*>(component, component);
                                    },
                                    UpdateMaskOf<T>()};
    return type;
}

/// Registers a component type, so that content files can use it. Define a constant of this type in the component's
/// source file.
template <class T>
struct ComponentRegistration {
    ComponentRegistration() { ComponentTypes::Add(ComponentTypeOf<T>()); }
};

}  // namespace Corvane::Engine
