#pragma once

#include "engine/physics/Collider.h"
#include "engine/physics/RoundedBox.h"

namespace Corvane::Engine {

class Obstacle;

/// The components on an object that hear of contacts.
class Audience {
public:
    struct Listener {
        Component* component;
        ContactListener* ears;
    };
    const std::vector<Listener>& On(const Object& object);

private:
    // New components go to the end of the list, so that these two tell when the list has changed.
    size_t count = 0;
    uint64_t lastComponent = 0;
    std::vector<Listener> listeners;
};

/// What physics remembers of a collider.
struct ColliderProxy {
    ColliderProxy(Collider& collider, uint32_t number);
    ~ColliderProxy();
    /// Whether the solver moves it.
    bool IsDynamic() const;

    Collider& collider;
    const uint32_t number;  ///< in order of appearance: sorts alike in each run
    Body* body = nullptr;
    RoundedBox shape;
    Vec3 path{0};  ///< how its centre came to its place in this step
    Audience audience;
    std::unique_ptr<Obstacle> obstacle;  ///< what dynamic bodies bump into
};

/// All active colliders, sorted from left to right, so that neighbours are found quickly.
class ColliderTable {
public:
    explicit ColliderTable(World& world) : world(world) {}

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void ShapeChanged(Collider& collider);
    void BodiesChanged() { areBodiesKnown = false; }

    /// Takes over what has changed since the last call. Costs next to nothing when nothing did. Only bodies that moved
    /// in the given step leave a path behind; all others were put where they are.
    void Follow(uint32_t step = 0);
    void ForgetPaths();

    /// Calls a function with each collider whose bounds meet an area.
    template <class Function>
    void ForEachIn(const Bounds& area, Function&& function) const {
        for (const Entry& entry : entries) {
            if (entry.bounds.min.x > area.max.x) break;
            if (area.min.x <= entry.bounds.max.x && Meet(entry.bounds, area)) function(*entry.proxy);
        }
    }
    /// Calls a function with each two colliders whose bounds meet.
    template <class Function>
    void ForEachPair(Function&& function) const {
        for (size_t a = 0; a < entries.size(); ++a) {
            const Bounds& bounds = entries[a].bounds;
            for (size_t b = a + 1; b < entries.size() && entries[b].bounds.min.x <= bounds.max.x; ++b) {
                if (Meet(entries[b].bounds, bounds)) function(*entries[a].proxy, *entries[b].proxy);
            }
        }
    }
    template <class Function>
    void ForEach(Function&& function) const {
        for (const Entry& entry : entries) function(*entry.proxy);
    }

    static RoundedBox ShapeOf(const Collider& collider);

private:
    struct Entry {
        Bounds bounds;  // of the whole path
        ColliderProxy* proxy;
        const Object* object;
        uint32_t placeVersion;  // of the object when the shape was found out
        bool hasPath;
    };
    /// Whether two bounds that overlap along x also do so along z and y. Most things stand on the ground side by side.
    static bool Meet(const Bounds& a, const Bounds& b) {
        return a.min.z <= b.max.z && b.min.z <= a.max.z && a.min.y <= b.max.y && b.min.y <= a.max.y;
    }
    void Update(Entry& entry, uint32_t step);
    void Sort();

    World& world;
    std::vector<Entry> entries;
    uint32_t nextNumber = 0;
    uint64_t placeChanges = 0, parentChanges = 0;
    bool isCurrent = true, areBodiesKnown = true;
};

}  // namespace Corvane::Engine
