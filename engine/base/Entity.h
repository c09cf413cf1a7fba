#pragma once

#include <cstdint>
#include <type_traits>
#include <vector>

namespace Corvane::Engine {

/// Base class of all objects that a Ref can point to. Refs become null when the entity is destroyed.
class Entity {
public:
    Entity();
    virtual ~Entity();
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;

    /// An id that is unique within a run and never reused.
    uint64_t EntityId() const { return uint64_t(generation) << 32 | slot; }

    static bool IsAlive(uint32_t slot, uint32_t generation) {
        return slot < generations.size() && generations[slot] == generation;
    }

private:
    template <class T>
    friend class Ref;

    static inline constinit std::vector<uint32_t> generations;
    uint32_t slot;
    uint32_t generation;
};

/// A weak pointer that becomes null when its target is destroyed. T can also be an interface that doesn't derive from
/// Entity.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) {
        const Entity* weakRefTarget = AsEntity(target);
        if (!weakRefTarget) return;
        pointer = target;
        slot = weakRefTarget->slot;
        generation = weakRefTarget->generation;
    }
    template <class U>
    requires(!std::is_same_v<T, U> && std::is_convertible_v<U*, T*>) Ref(const Ref<U>& other)
        : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return pointer && Entity::IsAlive(slot, generation) ? pointer : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }

private:
    static const Entity* AsEntity(T* target) {
        if constexpr (std::is_convertible_v<T*, const Entity*>) {
            return target;
        } else {
            return dynamic_cast<const Entity*>(target);
        }
    }

    T* pointer = nullptr;
    uint32_t slot = 0;
    uint32_t generation = 0;
};

}  // namespace Corvane::Engine
