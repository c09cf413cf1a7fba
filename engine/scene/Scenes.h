#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Load.h"
#include "engine/scene/Object.h"

namespace Corvane::Engine {

/// A set of objects that are loaded and unloaded together.
class Scene : public Entity {
public:
    std::string name;
    int index = -1;  ///< index in "scenes/list", or -1 if it isn't listed
    /// The part of the requested address after the scene's name, such as "figures" in "gallery/figures".
    std::string options;
    std::vector<Object*> roots;
};

/// Tracks the loading of a scene. The load is done once OnStart has been called on the scene's objects.
class SceneLoad : public LoadOperation {
public:
    /// If true, the new scene isn't shown yet: the old scene keeps running, and progress stops at 0.9.
    bool isActivationOnHold = false;
    Ref<Scene> scene;  ///< nullptr until it is loaded
};

enum class SceneLoadMode { Replace, Additive };

/// Loads and unloads scenes. They are identified by name or by their index in "scenes/list".
///
/// If a scene's document sets "isMadeAhead", the scene is created over several frames while the old one keeps running,
/// to avoid a long frame. Its components must not do anything before OnCreate.
class Scenes {
public:
    explicit Scenes(World& world);
    ~Scenes();

    /// Starts loading a scene. SceneLoadMode::Replace unloads all other scenes, but keeps persistent objects. The load
    /// fails if the scene doesn't exist.
    std::shared_ptr<SceneLoad> Load(std::string_view name, SceneLoadMode mode = SceneLoadMode::Replace,
                                    bool isActivationOnHold = false);
    std::shared_ptr<SceneLoad> Load(int index, SceneLoadMode mode = SceneLoadMode::Replace,
                                    bool isActivationOnHold = false);
    std::shared_ptr<Engine::LoadOperation> Unload(Scene& scene);

    /// The scene to which new objects without a parent are added.
    Scene& ActiveScene() const { return *activeScene; }
    void SetActiveScene(Scene& scene) { activeScene = &scene; }
    Scene* Find(std::string_view name) const;
    Scene* Find(int index) const;
    const std::vector<std::unique_ptr<Scene>>& LoadedScenes() const { return loadedScenes; }
    int IndexOf(std::string_view name) const;
    std::string NameOf(int index) const;

    /// Raised before a scene's objects are created. Subscribers can handle keywords in Scene::options, and remove them.
    Event<Scene&> sceneLoading;
    Event<Scene&> sceneLoaded;

    // Called by the frame loop.
    void AdvanceQueuedLoads();
    /// Marks the loads of new scenes as finished. Called after OnStart has been called on their objects.
    void FinishActivatedLoads();

private:
    struct SceneBuild;
    struct QueuedLoad {
        std::shared_ptr<SceneLoad> load;
        std::string name;
        SceneLoadMode mode;
        int framesLeft;
        bool isActivated = false;
        // The scene that is being created. nullopt until its documents have been read, nullptr if it can't be loaded.
        std::optional<std::shared_ptr<SceneBuild>> build = {};
    };
    std::shared_ptr<SceneBuild> PrepareBuild(const std::string& address);
    Task<> CreateObjects(SceneBuild& build);
    bool ContinueBuilding(SceneBuild& build, std::function<bool()> isTimeOver);
    bool BuildInBackground(size_t index);
    void ActivateScene(size_t index);
    std::unique_ptr<Scene> NewScene(std::string_view name) const;
    void Remove(Scene& scene);

    World& world;
    std::vector<std::unique_ptr<Scene>> loadedScenes;
    Scene* activeScene = nullptr;
    std::vector<QueuedLoad> queuedLoads;
};

}  // namespace Corvane::Engine
