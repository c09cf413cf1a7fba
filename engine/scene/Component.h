#pragma once

#include "engine/base/Routine.h"
#include "engine/scene/Type.h"

namespace Corvane::Engine {

class World;
struct ComponentType;

/// A piece of behaviour on an object. Override the functions that you need; only those are called.
class Component : public Entity {
public:
    // The lifecycle. All objects of a scene or a clone are created before the first one is enabled. OnStart is called
    // shortly before the first Update, so that the code that created the object can still set it up.
    virtual void OnCreate() {}
    virtual void OnEnable() {}
    virtual void OnStart() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

    /// Called on a copy once its described fields have been copied. Use it to copy data that content can't describe,
    /// such as generated meshes.
    virtual void OnCopy(const Component& /*original*/) {}

    // Called every frame (FixedUpdate: every fixed step) while the component is enabled and its object is active.
    virtual void FixedUpdate() {}
    virtual void Update() {}
    virtual void LateUpdate() {}

    // Notifications about the app. Only active objects receive them.
    virtual void OnPause(bool /*isPaused*/) {}
    virtual void OnFocus(bool /*hasFocus*/) {}
    virtual void OnQuit() {}

    Object& GetObject() const { return *object; }
    World& GetWorld() const;
    const ComponentType& GetType() const { return *type; }
    /// A pointer to the most derived object, as required by TypeInfo.
    void* MostDerived() const { return mostDerived; }
    /// The component as a T if its type is T, derives from T or implements T. Otherwise nullptr.
    template <class T>
    T* As();

    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    /// True if the component is enabled and its object is active in the scene.
    bool IsActive() const { return isRunning; }

    /// Starts a routine and runs it up to its first wait. It is stopped when the component is removed or its object is
    /// deactivated.
    Ref<RunningRoutine> StartRoutine(Routine routine);
    void StopRoutine(RunningRoutine* routine);
    void StopRoutines();

    /// The scaled frame time in seconds.
    float DeltaTime() const;

private:
    friend class Object;
    friend class World;

    Object* object = nullptr;
    const ComponentType* type = nullptr;
    void* mostDerived = nullptr;
    bool isEnabled = true;
    bool isCreated = false;
    bool isRunning = false;  // true from OnEnable until OnDisable
    bool isStarted = false;
    bool isRemoved = false;  // will be deleted at the end of the frame
};

/// Bits for the update functions that a component type overrides.
enum UpdateMask : uint8_t { kHasFixedUpdate = 1, kHasUpdate = 2, kHasLateUpdate = 4 };

/// Assigns consecutive numbers to types, starting at 0, so that data about them can be stored in arrays.
class TypeIndex {
public:
    template <class T>
    static size_t Of() {
        static const size_t number = count++;
        return number;
    }

private:
    static inline size_t count = 0;
};

/// Describes a type of component for content and for the frame loop.
struct ComponentType {
    const TypeInfo* info = nullptr;
    /// Creates a component. Also returns a pointer to the most derived object.
    std::pair<Component*, void*> (*create)() = nullptr;
    uint8_t updateMask = 0;
    /// Cached results of As(): the byte offset from the component to each type, by TypeIndex.
    mutable std::vector<ptrdiff_t> castOffsets = {};
    void ReserveCastOffset(size_t typeIndex) const;
    static constexpr ptrdiff_t kNotComputed = PTRDIFF_MIN, kNotConvertible = PTRDIFF_MAX;
};

/// Like dynamic_cast, but faster. The offset is the same for all components of a type, so it is only computed once.
template <class T>
T* Component::As() {
    const size_t typeIndex = TypeIndex::Of<T>();
    if (typeIndex >= type->castOffsets.size()) type->ReserveCastOffset(typeIndex);
    ptrdiff_t& offset = type->castOffsets[typeIndex];
    auto* const start = reinterpret_cast<std::byte*>(this);
    if (offset == ComponentType::kNotComputed) {
        const T* const target = dynamic_cast<T*>(this);
        offset = target ? reinterpret_cast<const std::byte*>(target) - start : ComponentType::kNotConvertible;
    }
    return offset == ComponentType::kNotConvertible ? nullptr : reinterpret_cast<T*>(start + offset);
}

class ComponentTypes {
public:
    /// Finds a type by its name. If two types share a name, it must include the namespace, as in "UI.Team". Returns
    /// nullptr if the type is unknown or the name ambiguous.
    static const ComponentType* Find(std::string_view name);
    static std::vector<const ComponentType*> All();

    /// Registers a component type. Ends the program if the name is already taken.
    static void Add(const ComponentType& type);
};

template <class T>
constexpr uint8_t UpdateMaskOf() {
    uint8_t steps = 0;
    // If T doesn't override Update, &T::Update is a pointer to a member of Component, not of T.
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

/// Makes a component available to content. Define a constant of this type in the component's source file.
template <class T>
struct ComponentRegistration {
    ComponentRegistration() { ComponentTypes::Add(ComponentTypeOf<T>()); }
};

}  // namespace Corvane::Engine
