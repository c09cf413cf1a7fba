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
    workers.End();
    for (const auto& object : objects) {
        if (!object->parent) object->Destroy();
    }
    Sweep();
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
    phases[size_t(phase)].push_back(std::move(callback));
}

void World::RunPhase(Phase phase) {
    auto& callbacks = phases[size_t(phase)];
    for (size_t i = 0; i < callbacks.size(); ++i) callbacks[i]();
}

/// The reaction to a touch is visible in the same frame because of this order: first contacts and touches, then the
/// components that make decisions, then the animators, which move bodies, and last the cameras and displays that follow
/// them.
void World::RunFrame() {
    if (wishesRelease) EndHold();
    if (pendingHold) BeginHold();
    clock.BeginFrame();
    RunPhase(Phase::Input);

    loads.Step(waitsForWorkers);
    scenes.Step();
    StartNew();
    scenes.FinishLoads();

    while (clock.NextFixedStep()) {
        Run(fixedSteps, &Component::FixedStep);
        if (!held) RunPhase(Phase::Physics);
    }

    RunPhase(Phase::Pointer);
    Run(updates, &Component::Update);
    routines.Step();
    RunPhase(Phase::Animators);
    Run(lateSteps, &Component::LateStep);

    RunPhase(Phase::Draw);
    routines.StepEndOfFrame();
    Sweep();
}

Routine World::YieldFrame() {
    if (!waitsForWorkers) co_await NextFrame();
}

void World::Run(const std::vector<Bucket*>& order, void (Component::*step)()) {
    EachOnce(order, [&](const Bucket& bucket) {
        for (size_t i = 0; i < bucket.components.size(); ++i) {
            Component& component = *bucket.components[i];
            if (component.isRunning && component.isStarted && IsAwake(*component.object)) (component.*step)();
        }
    });
}

void World::StartNew() {
    std::vector<Ref<Component>> frozen;
    for (size_t i = 0; i < unstarted.size(); ++i) {  // OnStart may create further components
        Component* component = unstarted[i];
        if (!component || !component->isRunning || component->isStarted) continue;
        if (!IsAwake(*component->object)) {
            frozen.emplace_back(component);
            continue;
        }
        component->isStarted = true;
        component->OnStart();
    }
    unstarted = std::move(frozen);
}

// ---- Freezing ----

void World::Hold(std::vector<Ref<Object>> exempt) {
    if (!held || wishesRelease) pendingHold = std::move(exempt);
}

void World::Release() {
    pendingHold.reset();
    wishesRelease = held.has_value();
}

bool World::IsExemptFromHold(const Object& object) const {
    const auto isInside = [&](const Ref<Object>& root) { return root && object.IsWithin(*root); };
    return std::ranges::any_of(held->awake, isInside) || std::ranges::any_of(neverHeld, isInside);
}

void World::BeginHold() {
    held.emplace(Held{std::move(*pendingHold), clock, random, visualRandom});
    pendingHold.reset();
    routines.isSuspended = [this](const Entity& owner) {
        const auto* component = dynamic_cast<const Component*>(&owner);
        return component && !IsAwake(component->GetObject());
    };
    loads.Hold();
    heldChanged.Raise(true);
}

void World::EndHold() {
    wishesRelease = false;
    routines.RewindTo(held->clock);
    routines.isSuspended = nullptr;
    loads.Release();
    clock = held->clock;
    random = held->random;
    visualRandom = held->looks;
    held.reset();
    heldChanged.Raise(false);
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
    object.place = objects.size() - 1;
    object.name = name;
    object.parent = parent;
    if (parent) {
        parent->children.push_back(&object);
        object.layer = parent->layer;
    } else {
        AddToScene(object, &scenes.Active());
    }
    return object;
}

void World::AddToScene(Object& root, Scene* scene) {
    root.scene = scene;
    RootsBeside(root).push_back(&root);
}

void World::RemoveFromScene(Object& root) { std::erase(RootsBeside(root), &root); }

std::vector<Object*>& World::RootsBeside(const Object& root) { return root.scene ? root.scene->roots : keptRoots; }

void World::Keep(Object& root) {
    if (root.parent) Fail("only an object without a parent can outlive its scene");
    RemoveFromScene(root);
    AddToScene(root, nullptr);
}

void World::Register(Component& component) {
    const ComponentType& type = *component.type;
    const auto nameOf = [](const Bucket& bucket) { return std::string_view(bucket.type->info->name); };
    auto position = std::ranges::find(buckets, &type, [](const auto& bucket) { return bucket->type; });
    if (position == buckets.end()) {
        position =
            std::ranges::upper_bound(buckets, type.info->name, {}, [&](const auto& bucket) { return nameOf(*bucket); });
        position = buckets.insert(position, std::make_unique<Bucket>(Bucket{&type, {}}));
        const auto addToSteps = [&](std::vector<Bucket*>& steps, StepMask step, int TypeInfo::*order) {
            if (!(type.steps & step)) return;
            const auto rank = [&](const Bucket* bucket) {
                return std::pair(bucket->type->info->*order, nameOf(*bucket));
            };
            steps.insert(std::ranges::upper_bound(steps, rank(position->get()), {}, rank), position->get());
        };
        addToSteps(fixedSteps, kHasFixedStep, &TypeInfo::updateOrder);
        addToSteps(updates, kHasUpdate, &TypeInfo::updateOrder);
        addToSteps(lateSteps, kHasLateStep, &TypeInfo::lateOrder);
    }
    (*position)->components.push_back(&component);
}

void World::Unregister(Component& component) {
    const auto bucket = std::ranges::find(buckets, component.type, [](const auto& b) { return b->type; });
    std::erase((*bucket)->components, &component);
}

const std::vector<const World::Bucket*>& World::HoldersOf(size_t typeIndex,
                                                          bool (*contains)(const Bucket& bucket)) const {
    while (typeIndex >= holders.size()) holders.emplace_back();
    Holders& cache = holders[typeIndex];
    if (std::exchange(cache.among, buckets.size()) != buckets.size()) {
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
        root->SpreadActive();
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
    Copies copies;
    CopyTree(original, copy, copies);
    CopyFields(original, copy, copies);
    StartLifecycle({{&copy}});
    return copy;
}

void World::CopyTree(const Object& from, Object& to, Copies& copies) {
    copies.Add(from, to);
    from.ResolveTransform();
    to.name = from.name;
    to.tag = from.tag;
    to.layer = from.layer;
    to.isOn = from.isOn;
    to.localPosition = from.localPosition;
    to.localRotation = from.localRotation;
    to.localScale = from.localScale;
    if (from.rect) to.AddRect().CopyFrom(*from.rect);
    for (const auto& component : from.components) {
        if (component->isDoomed) continue;
        Component& copy = to.Add(*component->type);
        copy.isEnabled = component->isEnabled;
        copies.Add(*component, copy);
    }
    for (const Object* child : from.children) {
        if (!child->isDoomed) CopyTree(*child, NewObject(child->name, &to), copies);
    }
}

void World::CopyFields(const Object& from, Object& to, const Copies& copies) {
    for (const auto& component : from.components) {
        auto* copy = dynamic_cast<Component*>(copies.Find(*component));
        if (!copy) continue;
        component->type->info->Copy(copy->described, component->described, copies);
        copy->OnCopy(*component);
    }
    size_t copied = 0;
    for (const Object* child : from.children) {
        if (!child->isDoomed) CopyFields(*child, *to.children[copied++], copies);
    }
}

void World::Sweep() {
    while (!doomedObjects.empty() || !doomedComponents.empty()) {  // OnDestroy may destroy further objects
        for (const Ref<Component>& component : std::exchange(doomedComponents, {})) {
            if (!component) continue;
            if (component->isCreated) component->OnDestroy();
            Unregister(*component);
            std::erase_if(component->object->components, [&](const auto& c) { return c.get() == component; });
        }
        for (const Ref<Object>& object : std::exchange(doomedObjects, {})) {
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
    for (const auto& component : object.components) Unregister(*component);
    const size_t index = object.place;
    std::swap(objects[index], objects.back());
    objects[index]->place = index;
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
            Object* found = slash == path.npos ? root->FindDeep(path) : nullptr;
            if (found && found->isActive) return found;
        }
        return nullptr;
    };
    for (const auto& scene : scenes.Loaded()) {
        if (Object* found = findIn(scene->roots)) return found;
    }
    return findIn(keptRoots);
}

}  // namespace Corvane::Engine
