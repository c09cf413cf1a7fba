#include "engine/scene/Scenes.h"

#include <nlohmann/json.hpp>

#include "engine/base/Log.h"
#include "engine/scene/FrameBudget.h"
#include "engine/scene/World.h"

namespace Corvane::Engine {

namespace {
constexpr int kFramesToLoad = 2;
constexpr float kHeldProgress = 0.9f;

/// The documents that define a scene: "scenes/NAME", and an optional "developer/NAME", which adds bots and tools or
/// defines a developer-only scene. Releases don't include the "developer" folder.
std::vector<std::shared_ptr<const Json>> PartsOf(const World& world, const std::string& name) {
    std::vector<std::shared_ptr<const Json>> parts;
    for (const std::string folder : {"developer/", "scenes/"}) {
        auto part = world.loadDocument ? world.loadDocument(folder + name) : nullptr;
        if (part && part->is_object()) parts.push_back(std::move(part));  // "scenes/list" is an array
    }
    return parts;
}

}  // namespace

/// A scene whose objects are being created.
struct Scenes::SceneBuild {
    std::vector<std::shared_ptr<const Json>> documents;
    std::unique_ptr<Scene> scene;  // nullptr once the scene has been added to `loadedScenes`
    JsonReadContext context;
    std::optional<Task<>> task = {};
    TaskStack taskStack = {};
};

Scenes::Scenes(World& world) : world(world) { activeScene = loadedScenes.emplace_back(NewScene("")).get(); }
Scenes::~Scenes() = default;

std::unique_ptr<Scene> Scenes::NewScene(std::string_view name) const {
    auto scene = std::make_unique<Scene>();
    scene->name = name;
    scene->index = IndexOf(name);
    return scene;
}

int Scenes::IndexOf(std::string_view name) const {
    const auto list = world.loadDocument ? world.loadDocument("scenes/list") : nullptr;
    if (!list || name.empty()) return -1;
    const auto found = std::ranges::find(*list, Json(name));
    return found == list->end() ? -1 : int(found - list->begin());
}

std::string Scenes::NameOf(int index) const {
    const auto list = world.loadDocument ? world.loadDocument("scenes/list") : nullptr;
    return list && index >= 0 && size_t(index) < list->size() ? (*list)[size_t(index)].get<std::string>() : "";
}

Scene* Scenes::Find(std::string_view name) const {
    const auto found = std::ranges::find(loadedScenes, name, [](const auto& scene) { return scene->name; });
    return found == loadedScenes.end() ? nullptr : found->get();
}

Scene* Scenes::Find(int index) const {
    const auto found = std::ranges::find(loadedScenes, index, [](const auto& scene) { return scene->index; });
    return found == loadedScenes.end() ? nullptr : found->get();
}

std::shared_ptr<SceneLoad> Scenes::Load(std::string_view name, SceneLoadMode mode, bool isActivationOnHold) {
    auto load = std::make_shared<SceneLoad>();
    load->isActivationOnHold = isActivationOnHold;
    queuedLoads.push_back({load, std::string(name), mode, kFramesToLoad});
    return load;
}

std::shared_ptr<SceneLoad> Scenes::Load(int index, SceneLoadMode mode, bool isActivationOnHold) {
    return Load(NameOf(index), mode, isActivationOnHold);
}

std::shared_ptr<Engine::LoadOperation> Scenes::Unload(Scene& scene) {
    return world.loadQueue.StartLoad([this, unloading = Ref<Scene>(&scene)] {
        if (!unloading) return false;
        Remove(*unloading);
        return true;
    });
}

void Scenes::Remove(Scene& scene) {
    for (Object* root : std::vector(scene.roots)) root->Destroy();
    world.DeleteDestroyed();
    if (activeScene == &scene && loadedScenes.size() > 1)
        activeScene = (loadedScenes.front().get() == &scene ? loadedScenes[1] : loadedScenes[0]).get();
    if (loadedScenes.size() > 1) std::erase_if(loadedScenes, [&](const auto& s) { return s.get() == &scene; });
}

void Scenes::AdvanceQueuedLoads() {
    for (size_t i = 0; i < queuedLoads.size(); ++i) {
        if (queuedLoads[i].isActivated || --queuedLoads[i].framesLeft > 0) continue;
        if (!BuildInBackground(i)) return;  // later loads have to wait
        queuedLoads[i].load->progress = kHeldProgress;
        if (!queuedLoads[i].load->isActivationOnHold) ActivateScene(i);
    }
}

/// Finds the documents of a scene and prepares to create its objects. Returns nullptr if the scene can't be loaded.
std::shared_ptr<Scenes::SceneBuild> Scenes::PrepareBuild(const std::string& address) {
    if (world.loadQueue.ShouldSimulateFailure(address)) return nullptr;
    std::string name = address, detail;
    auto parts = PartsOf(world, name);
    for (size_t slash = name.rfind('/'); parts.empty() && slash != name.npos; slash = name.rfind('/')) {
        detail = address.substr(slash + 1);
        name.resize(slash);
        parts = PartsOf(world, name);
    }
    if (parts.empty()) return Log::Error("there is no scene \"" + address + "\""), nullptr;
    // A scene can include the objects of another scene, given by its `like` field.
    if (const std::string like = parts.back()->value("like", ""); !like.empty()) {
        const auto inherited = PartsOf(world, like);
        if (inherited.empty())
            return Log::Error("the scene \"" + address + "\" includes \"" + like + "\", which does not exist"), nullptr;
        parts.insert(parts.begin(), inherited.begin(), inherited.end());
    }
    auto build =
        std::make_shared<SceneBuild>(SceneBuild{std::move(parts), NewScene(name), JsonReadContext("scenes/" + name)});
    build->scene->options = detail;
    sceneLoading.Raise(*build->scene);
    return build;
}

Task<> Scenes::CreateObjects(SceneBuild& build) {
    for (const auto& part : build.documents) {
        const auto objects = part->find("objects");
        if (objects == part->end()) continue;
        for (const Json& description : *objects) {
            auto task = world.BuildTree({&description}, nullptr, build.context);
            co_await std::move(task);
        }
    }
}

/// Creates the scene's objects until all of them exist or `isTimeOver` returns true. Returns true if the scene is
/// complete.
bool Scenes::ContinueBuilding(SceneBuild& build, std::function<bool()> isTimeOver) {
    if (!build.task) build.task.emplace(CreateObjects(build)).PushOnto(build.taskStack);
    build.taskStack.isTimeSliceOver = std::move(isTimeOver);
    return build.taskStack.TryFinish();
}

/// Creates part of the new scene's objects while the old scene keeps running, if the new scene's document allows it.
/// Returns true once the new scene can replace the old one.
bool Scenes::BuildInBackground(size_t index) {
    if (world.framesWaitForWorkers || queuedLoads[index].mode != SceneLoadMode::Replace) return true;
    if (!queuedLoads[index].build) queuedLoads[index].build = PrepareBuild(queuedLoads[index].name);
    const std::shared_ptr<SceneBuild> build = *queuedLoads[index].build;
    if (!build || !build->documents.back()->value("isMadeAhead", false)) return true;
    Scene* previousActive = std::exchange(activeScene, build->scene.get());
    const bool isComplete = ContinueBuilding(*build, [budget = FrameBudget(world)] { return budget.IsExhausted(); });
    activeScene = previousActive;
    return isComplete;
}

void Scenes::ActivateScene(size_t index) {
    const QueuedLoad queued = queuedLoads[index];
    queuedLoads[index].isActivated = true;
    const std::shared_ptr<SceneBuild> build = queued.build ? *queued.build : PrepareBuild(queued.name);
    if (!build) return;

    std::vector<Scene*> oldScenes;
    if (queued.mode == SceneLoadMode::Replace) {
        for (const auto& scene : loadedScenes) oldScenes.push_back(scene.get());
    }
    Scene& scene = *loadedScenes.emplace_back(std::move(build->scene));
    Scene* previousActive = std::exchange(activeScene, &scene);
    for (Scene* oldScene : oldScenes) Remove(*oldScene);
    queued.load->scene = &scene;

    ContinueBuilding(*build, nullptr);
    const std::vector<Object*> roots = scene.roots;
    build->context.ResolveReferences();
    for (const std::string& problem : build->context.errors) Log::Error(problem);
    if (queued.mode == SceneLoadMode::Additive) activeScene = previousActive;
    world.StartLifecycle(roots);
}

void Scenes::FinishActivatedLoads() {
    for (size_t i = 0; i < queuedLoads.size(); ++i) {
        if (!queuedLoads[i].isActivated) continue;
        const auto load = queuedLoads[i].load;
        queuedLoads.erase(queuedLoads.begin() + int(i--));
        load->status = load->scene ? LoadStatus::Succeeded : LoadStatus::Failed;
        load->progress = 1;
        if (load->scene) sceneLoaded.Raise(*load->scene);
        load->finished.Raise(*load);
    }
}

}  // namespace Corvane::Engine
