#include "engine/scene/World.h"

#include "engine/base/Log.h"

namespace Corvane::Engine {

namespace {
World* current = nullptr;
}

World::World() {
    if (current) Fail("there can only be one world at a time");
    current = this;
}

World::~World() {
    threadPool.ShutDown();
    for (const auto& object : objects) {
        if (!object->parent) object->Destroy();
    }
    DeleteDestroyed();
    for (auto slot = serviceOrder.rbegin(); slot != serviceOrder.rend(); ++slot) services[*slot].reset();
    current = nullptr;
}

World& World::Get() {
    if (!current) Fail("there is no world");
    return *current;
}

void World::AddService(size_t slot, void* service, void (*deleter)(void* service)) {
    if (slot >= services.size()) services.resize(slot + 1);
    services[slot] = std::shared_ptr<void>(service, deleter);
    serviceOrder.push_back(slot);
}

// ---- The frame ----

void World::AddCallback(Phase phase, std::function<void()> callback) {
    phaseCallbacks[size_t(phase)].push_back(std::move(callback));
}

void World::RunPhase(Phase phase) {
    auto& callbacks = phaseCallbacks[size_t(phase)];
    for (size_t i = 0; i < callbacks.size(); ++i) callbacks[i]();
}

/// Runs one frame. Touches are handled before components, animators and cameras are updated, so that they have a
/// visible effect in the same frame.
void World::RunFrame() {
    if (isUnfreezePending) EndFreeze();
    if (pendingFreeze) BeginFreeze();
    clock.BeginFrame();
    RunPhase(Phase::Input);

    loadQueue.CompleteDueLoads(framesWaitForWorkers);
    scenes.AdvanceQueuedLoads();
    StartComponents();
    scenes.FinishActivatedLoads();

    while (clock.TryBeginFixedStep()) {
        RunUpdates(fixedUpdates, &Component::FixedUpdate);
        if (!frozenState) RunPhase(Phase::Physics);
    }

    RunPhase(Phase::Pointer);
    RunUpdates(updates, &Component::Update);
    routines.ResumeDueRoutines();
    RunPhase(Phase::Animators);
    RunUpdates(lateUpdates, &Component::LateUpdate);

    RunPhase(Phase::Draw);
    routines.ResumeDueRoutinesAtEndOfFrame();
    DeleteDestroyed();
}

Routine World::YieldToNextFrame() {
    if (!framesWaitForWorkers) co_await NextFrame();
}

void World::RunUpdates(const std::vector<Bucket*>& order, void (Component::*step)()) {
    ForEachOnce(order, [&](const Bucket& bucket) {
        for (size_t i = 0; i < bucket.components.size(); ++i) {
            Component& component = *bucket.components[i];
            if (component.isActive && component.isStarted && ShouldUpdate(*component.object)) (component.*step)();
        }
    });
}

void World::StartComponents() {
    std::vector<Ref<Component>> frozen;
    for (size_t i = 0; i < unstartedComponents.size(); ++i) {  // OnStart may create further components
        Component* component = unstartedComponents[i];
        if (!component || !component->isActive || component->isStarted) continue;
        if (!ShouldUpdate(*component->object)) {
            frozen.emplace_back(component);
            continue;
        }
        component->isStarted = true;
        component->OnStart();
    }
    unstartedComponents = std::move(frozen);
}

// ---- Freezing ----

void World::FreezeAllExcept(std::vector<Ref<Object>> exemptObjects) {
    if (!frozenState || isUnfreezePending) pendingFreeze = std::move(exemptObjects);
}

void World::Unfreeze() {
    pendingFreeze.reset();
    isUnfreezePending = frozenState.has_value();
}

bool World::IsExemptFromFreeze(const Object& object) const {
    const auto isInside = [&](const Ref<Object>& root) { return root && object.IsInSubtreeOf(*root); };
    return std::ranges::any_of(frozenState->exemptObjects, isInside) ||
           std::ranges::any_of(neverFrozenObjects, isInside);
}

void World::BeginFreeze() {
    frozenState.emplace(FrozenState{std::move(*pendingFreeze), clock, random, visualRandom});
    pendingFreeze.reset();
    routines.isOwnerSuspended = [this](const Entity& owner) {
        const auto* component = dynamic_cast<const Component*>(&owner);
        return component && !ShouldUpdate(component->GetObject());
    };
    loadQueue.Suspend();
    frozenChanged.Raise(true);
}

void World::EndFreeze() {
    isUnfreezePending = false;
    routines.ShiftWaitTimes(frozenState->clock);
    routines.isOwnerSuspended = nullptr;
    loadQueue.Resume();
    clock = frozenState->clock;
    random = frozenState->random;
    visualRandom = frozenState->visualRandom;
    frozenState.reset();
    frozenChanged.Raise(false);
}

void World::SetPaused(bool paused) {
    if (std::exchange(isPaused, paused) == paused) return;
    ForEach<Component>([&](Component& component) { component.OnPause(paused); });
    pauseChanged.Raise(paused);
}

void World::SetFocused(bool focused) {
    if (std::exchange(hasFocus, focused) == focused) return;
    ForEach<Component>([&](Component& component) { component.OnFocus(focused); });
    focusChanged.Raise(focused);
}

void World::Quit() {
    if (std::exchange(isQuitting, true)) return;
    ForEach<Component>([](Component& component) { component.OnQuit(); });
    quitting.Raise();
}

// ---- Storage of objects ----

Object& World::NewObject(std::string_view name, Object* parent) {
    Object& object = *objects.emplace_back(std::make_unique<Object>(*this));
    object.storageIndex = objects.size() - 1;
    object.name = name;
    object.parent = parent;
    if (parent) {
        parent->children.push_back(&object);
        object.layer = parent->layer;
    } else {
        AddToScene(object, &scenes.ActiveScene());
    }
    return object;
}

void World::AddToScene(Object& root, Scene* scene) {
    root.scene = scene;
    SiblingRoots(root).push_back(&root);
}

void World::RemoveFromScene(Object& root) { std::erase(SiblingRoots(root), &root); }

std::vector<Object*>& World::SiblingRoots(const Object& root) {
    return root.scene ? root.scene->roots : persistentRoots;
}

void World::MakePersistent(Object& root) {
    if (root.parent) Fail("only an object without a parent can outlive its scene");
    RemoveFromScene(root);
    AddToScene(root, nullptr);
}

void World::AddToBucket(Component& component) {
    const ComponentType& type = *component.type;
    const auto nameOf = [](const Bucket& bucket) { return std::string_view(bucket.type->info->name); };
    auto position = std::ranges::find(buckets, &type, [](const auto& bucket) { return bucket->type; });
    if (position == buckets.end()) {
        position =
            std::ranges::upper_bound(buckets, type.info->name, {}, [&](const auto& bucket) { return nameOf(*bucket); });
        position = buckets.insert(position, std::make_unique<Bucket>(Bucket{&type, {}}));
        const auto addToSteps = [&](std::vector<Bucket*>& steps, UpdateMask step, int TypeInfo::*order) {
            if (!(type.updateMask & step)) return;
            const auto rank = [&](const Bucket* bucket) {
                return std::pair(bucket->type->info->*order, nameOf(*bucket));
            };
            steps.insert(std::ranges::upper_bound(steps, rank(position->get()), {}, rank), position->get());
        };
        addToSteps(fixedUpdates, kHasFixedUpdate, &TypeInfo::updateOrder);
        addToSteps(updates, kHasUpdate, &TypeInfo::updateOrder);
        addToSteps(lateUpdates, kHasLateUpdate, &TypeInfo::lateUpdateOrder);
    }
    (*position)->components.push_back(&component);
    ++componentChangeCount;
}

void World::RemoveFromBucket(Component& component) {
    const auto bucket = std::ranges::find(buckets, component.type, [](const auto& b) { return b->type; });
    std::erase((*bucket)->components, &component);
    ++componentChangeCount;
}

const std::vector<const World::Bucket*>& World::BucketsWith(size_t typeIndex,
                                                            bool (*contains)(const Bucket& bucket)) const {
    while (typeIndex >= bucketCaches.size()) bucketCaches.emplace_back();
    BucketCache& cache = bucketCaches[typeIndex];
    if (std::exchange(cache.checkedBucketCount, buckets.size()) != buckets.size()) {
        cache.buckets.clear();
        for (const auto& bucket : buckets) {
            if (bucket->components.empty() || contains(*bucket)) cache.buckets.push_back(bucket.get());
        }
    }
    return cache.buckets;
}

// ---- Creating and deleting ----

void World::StartLifecycle(std::span<Object* const> roots) {
    const auto markAssembled = [](const auto& self, Object& object) -> void {
        object.isAssembled = true;
        for (Object* child : object.children) self(self, *child);
    };
    for (Object* root : roots) {
        markAssembled(markAssembled, *root);
        root->PropagateActive();
    }
    for (Object* root : roots) root->CreateTree();
    for (Object* root : roots) root->EnableTree();
}

Object& World::Create(std::string_view name, Object* parent) {
    Object& object = NewObject(name, parent);
    StartLifecycle({{&object}});
    return object;
}

Object& World::Clone(const Object& original, Object* parent) {
    Object& copy = NewObject(original.name, parent);
    CopyMap copies;
    CopyTree(original, copy, copies);
    CopyFields(original, copy, copies);
    StartLifecycle({{&copy}});
    return copy;
}

void World::CopyTree(const Object& from, Object& to, CopyMap& copies) {
    copies.Add(from, to);
    from.ResolveTransform();
    to.name = from.name;
    to.tag = from.tag;
    to.layer = from.layer;
    to.isLocallyActive = from.isLocallyActive;
    to.localPosition = from.localPosition;
    to.localRotation = from.localRotation;
    to.localScale = from.localScale;
    if (from.rect) to.AddLayoutRect().CopyFrom(*from.rect);
    for (const auto& component : from.components) {
        if (component->isRemoved) continue;
        Component& copy = to.Add(*component->type);
        copy.isEnabled = component->isEnabled;
        copies.Add(*component, copy);
    }
    for (const Object* child : from.children) {
        if (!child->isDestroyed) CopyTree(*child, NewObject(child->name, &to), copies);
    }
}

void World::CopyFields(const Object& from, Object& to, const CopyMap& copies) {
    for (const auto& component : from.components) {
        auto* copy = dynamic_cast<Component*>(copies.Find(*component));
        if (!copy) continue;
        component->type->info->Copy(copy->mostDerivedPointer, component->mostDerivedPointer, copies);
        copy->OnCopy(*component);
    }
    size_t copied = 0;
    for (const Object* child : from.children) {
        if (!child->isDestroyed) CopyFields(*child, *to.children[copied++], copies);
    }
}

void World::DeleteDestroyed() {
    while (!destroyedObjects.empty() || !removedComponents.empty()) {  // OnDestroy may destroy further objects
        for (const Ref<Component>& component : std::exchange(removedComponents, {})) {
            if (!component) continue;
            if (component->isCreated) component->OnDestroy();
            RemoveFromBucket(*component);
            std::erase_if(component->object->components, [&](const auto& c) { return c.get() == component; });
        }
        for (const Ref<Object>& object : std::exchange(destroyedObjects, {})) {
            if (!object) continue;
            object->DestroyTree();
            if (object->parent) {
                std::erase(object->parent->children, object.Get());
            } else {
                RemoveFromScene(*object);
            }
            DeleteTree(*object);
        }
    }
}

void World::DeleteTree(Object& object) {
    while (!object.children.empty()) {
        Object& child = *object.children.back();
        object.children.pop_back();
        DeleteTree(child);
    }
    for (const auto& component : object.components) RemoveFromBucket(*component);
    const size_t index = object.storageIndex;
    std::swap(objects[index], objects.back());
    objects[index]->storageIndex = index;
    objects.pop_back();
}

Object* World::FindObject(std::string_view path) const {
    const size_t slash = path.find('/');
    const auto findIn = [&](const std::vector<Object*>& roots) -> Object* {
        for (Object* root : roots) {
            if (!root->isActive || root->name != path.substr(0, slash)) continue;
            Object* found = slash == path.npos ? root : root->Find(path.substr(slash + 1));
            if (found && found->isActive) return found;
        }
        for (Object* root : roots) {
            Object* found = slash == path.npos ? root->FindDescendant(path) : nullptr;
            if (found && found->isActive) return found;
        }
        return nullptr;
    };
    for (const auto& scene : scenes.LoadedScenes()) {
        if (Object* found = findIn(scene->roots)) return found;
    }
    return findIn(persistentRoots);
}

}  // namespace Corvane::Engine
