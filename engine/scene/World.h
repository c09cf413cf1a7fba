#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/Routine.h"
#include "engine/scene/Load.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"

namespace Corvane::Engine {

/// The phases of a frame in which services run, in order. Components are updated between them.
enum class Phase {
    Input,      ///< touches and keys
    Physics,    ///< after each fixed step of the components: bodies move, then contacts are reported
    Pointer,    ///< pointer events
    Animators,  ///< animators, after updates and routines
    Draw,       ///< drawing, after all late updates
};

/// Loads a content document by its address, such as "scenes/gallery" or "templates/ui/button". Returns nullptr if it
/// doesn't exist.
using DocumentSource = std::function<std::shared_ptr<const Json>(std::string_view address)>;

/// Owns all objects and runs the frames. Only one world can exist at a time.
class World {
public:
    World();
    ~World();
    static World& Get();

    Clock clock;
    Random random;  ///< for gameplay; the same seed gives the same match on every machine, with or without graphics
    Random visualRandom;  ///< for visual effects and sound only
    Routines routines{clock};
    Workers workers;  ///< stopped first when the world is destroyed
    LoadQueue loads{workers};
    DocumentSource loadDocument;
    Scenes scenes{*this};  // reads the list of scenes through `loadDocument`
    /// Increased when an object moves or changes its parent, for services that track objects. After a move, further
    /// moves of the same object aren't counted until its world matrix has been read.
    uint64_t transformChangeCount = 0, parentChangeCount = 0;

    /// True if the game has a window and a human player. Otherwise, scenes run by themselves, for example with bots.
    bool hasWindow = false;
    /// If true, frames wait for worker threads, so that loads take the same number of frames in every run. False during
    /// play, because the wait would be noticeable.
    bool waitsForWorkers = true;
    /// Splits long routines into parts: `co_await world.YieldFrame();` continues in the next frame during play, because
    /// all the work at once would take too long on a phone. In other runs, it doesn't wait.
    Routine YieldFrame();

    /// Advances the game by 1/60 s.
    void RunFrame();
    void SetPaused(bool isPaused);
    bool IsPaused() const { return isPaused; }
    void SetFocused(bool hasFocus);
    /// Notifies the components of all active objects. The frame loop ends after this frame.
    void Quit();
    bool IsQuitting() const { return isQuitting; }
    /// Raised after all components were notified of the same change. For services, which aren't components.
    Event<bool> pauseChanged, focusChanged;
    Event<> quitting;

    /// From the next frame on, freezes everything except these objects and their children: updates, routines,
    /// animators, physics and touches. Used by replays, which may move objects if they restore them afterwards.
    void FreezeAllExcept(std::vector<Ref<Object>> exempt);
    /// Ends the freeze in the next frame. Everything continues with the clock and random numbers from before the
    /// freeze.
    void Unfreeze();
    bool IsFrozen() const { return frozenState.has_value(); }
    /// Exempts this object and its descendants from every freeze. For simulated players, which must keep running.
    void ExemptFromFreeze(Object& root) { alwaysExemptObjects.emplace_back(&root); }
    /// Whether an object is updated in this frame.
    bool IsUpdated(const Object& object) const { return !frozenState || IsExemptFromFreeze(object); }
    /// Raised with true at the start of the first frozen frame, and with false at the start of the first frame
    /// afterwards.
    Event<bool> frozenChanged;

    /// Returns the world's only T, which is created on first use.
    template <class T>
    T& GetService() {
        const size_t slot = TypeIndex::Of<T>();
        if (slot >= services.size() || !services[slot]) {
            AddService(slot, new T(*this), [](void* service) { delete static_cast<T*>(service); });
        }
        return *static_cast<T*>(services[slot].get());
    }
    void AddCallback(Phase phase, std::function<void()> callback);

    // ---- Objects ----

    /// Creates an empty object in the active scene, or in its parent's scene.
    Object& Create(std::string_view name, Object* parent = nullptr);
    /// Creates an object from a template, with its children. Logs problems. Returns nullptr if there is no such
    /// template. `prepare` can set up the object before OnCreate is called.
    Object* Spawn(std::string_view address, Object* parent = nullptr, const std::function<void(Object&)>& prepare = {});
    Object& Build(const Json& description, Object* parent, JsonReader& reader,
                  const std::function<void(Object&)>& prepare = {});
    /// Copies an object and everything below it. References within the tree point to the copies.
    Object& Clone(const Object& original, Object* parent = nullptr);
    /// Keeps a root object when its scene is unloaded.
    void MakePersistent(Object& root);

    /// The first component that is a T, in all scenes. Skips inactive objects unless `includeInactive` is true.
    template <class T>
    T* FindFirst(bool includeInactive = false) const {
        T* found = nullptr;
        ForEachOnce(BucketsWith<T>(), [&](const Bucket& bucket) {
            if (found || !bucket.template Contains<T>()) return;
            for (Component* component : bucket.components) {
                if (!IsSearchable(*component, includeInactive)) continue;
                found = component->template As<T>();
                return;
            }
        });
        return found;
    }
    template <class T, class Function>
    void ForEach(Function&& function, bool includeInactive = false) const {
        ForEachOnce(BucketsWith<T>(), [&](const Bucket& bucket) {
            if (!bucket.template Contains<T>()) return;
            for (size_t i = 0; i < bucket.components.size(); ++i) {
                Component* component = bucket.components[i];
                if (IsSearchable(*component, includeInactive)) function(*component->template As<T>());
            }
        });
    }
    /// Finds an active object by name, or by path from a root, in all scenes.
    Object* FindObject(std::string_view path) const;
    size_t CountObjects() const { return objects.size(); }

private:
    friend class Component;
    friend class Object;
    friend class Scenes;

    /// All components of one type.
    struct Bucket {
        const ComponentType* type;
        std::vector<Component*> components;

        template <class T>
        bool Contains() const {
            return !components.empty() && components.front()->template As<T>();
        }
    };
    /// A cached search: the buckets with components of one type, and empty buckets, which may get such components
    /// later. Updated when a new component type appears.
    struct BucketCache {
        size_t checkedBucketCount = 0;
        std::vector<const Bucket*> buckets = {};
    };
    template <class T>
    const std::vector<const Bucket*>& BucketsWith() const {
        return BucketsWith(TypeIndex::Of<T>(), [](const Bucket& bucket) { return bucket.template Contains<T>(); });
    }
    const std::vector<const Bucket*>& BucketsWith(size_t typeIndex, bool (*contains)(const Bucket& bucket)) const;
    static bool IsSearchable(const Component& component, bool includeInactive) {
        const Object& object = component.GetObject();
        if (component.isRemoved) return false;
        return includeInactive ? object.isAssembled && !object.IsInDestroyedTree() : object.IsActive();
    }
    /// Calls the function once for each bucket, even if the function creates components of a new type, which inserts a
    /// bucket.
    template <class Buckets, class Function>
    static void ForEachOnce(const Buckets& buckets, Function&& function) {
        for (size_t b = 0; b < buckets.size(); ++b) {
            const Bucket* bucket = &*buckets[b];
            function(*bucket);
            while (&*buckets[b] != bucket) ++b;
        }
    }

    /// The state at the beginning of a freeze, which is restored afterwards.
    struct FrozenState {
        std::vector<Ref<Object>> exemptObjects;
        Clock clock;
        Random random, visualRandom;
    };
    bool IsExemptFromFreeze(const Object& object) const;
    void BeginFreeze();
    void EndFreeze();

    void AddService(size_t slot, void* service, void (*deleter)(void* service));

    void RunPhase(Phase phase);
    void RunUpdates(const std::vector<Bucket*>& order, void (Component::*step)());
    void StartComponents();
    void DeleteDestroyed();
    void DeleteTree(Object& object);

    Object& NewObject(std::string_view name, Object* parent);
    /// Starts the lifecycle of assembled objects. All are created before the first one is enabled.
    void StartLifecycle(std::span<Object* const> roots);
    void AddToScene(Object& root, Scene* scene);
    void RemoveFromScene(Object& root);
    std::vector<Object*>& SiblingRoots(const Object& root);
    void AddToBucket(Component& component);
    void RemoveFromBucket(Component& component);

    /// Builds an object from its own description and those of its templates, where earlier ones override later ones.
    /// Can pause before each child.
    Task<Object*> BuildTree(std::vector<const Json*> versions, Object* parent, JsonReader& reader);
    void CopyTree(const Object& from, Object& to, CopyMap& copies);
    void CopyFields(const Object& from, Object& to, const CopyMap& copies);

    std::vector<std::shared_ptr<void>> services;
    std::vector<size_t> serviceOrder;
    std::array<std::deque<std::function<void()>>, 5> phaseCallbacks;  // deques, because callbacks may add callbacks

    std::vector<std::unique_ptr<Object>> objects;
    std::vector<Object*> persistentRoots;
    std::vector<std::unique_ptr<Bucket>> buckets;  // sorted by type name, so that the link order doesn't matter
    mutable std::deque<BucketCache> bucketCaches;  // by type index
    std::vector<Bucket*> fixedUpdates, updates, lateUpdates;  // sorted by their declared order
    std::vector<Ref<Component>> unstartedComponents;
    std::vector<Ref<Object>> destroyedObjects;
    std::vector<Ref<Component>> removedComponents;
    std::optional<FrozenState> frozenState;
    std::vector<Ref<Object>> alwaysExemptObjects;
    std::optional<std::vector<Ref<Object>>> pendingFreeze;  // set if a freeze begins with the next frame
    bool isUnfreezePending = false;
    bool isQuitting = false;
    bool isPaused = false, hasFocus = true;
};

}  // namespace Corvane::Engine
