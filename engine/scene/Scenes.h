#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Load.h"
#include "engine/scene/Object.h"

namespace Corvane::Engine {

/// A set of objects that is loaded and unloaded together.
class Scene : public Entity {
public:
    std::string name;
    int index = -1;  ///< index in "scenes/list", or -1 if it isn't listed
    /// The rest of the requested address: "figures" for "gallery/figures", which loads the scene "gallery".
    std::string options;
    std::vector<Object*> roots;
};

/// The progress of loading a scene. The load is done when OnStart has run on the scene's objects.
class SceneLoad : public LoadOperation {
public:
    /// While this is true, progress stops at 0.9 and the old scene keeps running.
    bool isActivationDelayed = false;
    Ref<Scene> scene;  ///< nullptr until it is loaded
};

enum class SceneLoadMode { Replace, Add };

/// Loads and unloads scenes. They are identified by name or by their index in "scenes/list".
///
/// During play, a scene whose document sets "isMadeAhead" is built over several frames while the old one keeps running,
/// to avoid a long frame. Its components must not do anything before OnCreate.
class Scenes {
public:
    explicit Scenes(World& world);
    ~Scenes();

    /// Starts loading a scene. SceneLoadMode::Replace unloads all other scenes, but not persistent objects. The load
    /// fails if the name is unknown.
    std::shared_ptr<SceneLoad> Load(std::string_view name, SceneLoadMode mode = SceneLoadMode::Replace,
                                    bool isActivationDelayed = false);
    std::shared_ptr<SceneLoad> Load(int index, SceneLoadMode mode = SceneLoadMode::Replace,
                                    bool isActivationDelayed = false);
    std::shared_ptr<Engine::LoadOperation> Unload(Scene& scene);

    /// The scene to which new objects without a parent are added.
    Scene& ActiveScene() const { return *activeScene; }
    void SetActive(Scene& scene) { activeScene = &scene; }
    Scene* Find(std::string_view name) const;
    Scene* Find(int index) const;
    const std::vector<std::unique_ptr<Scene>>& LoadedScenes() const { return loadedScenes; }
    int IndexOf(std::string_view name) const;
    std::string NameOf(int index) const;

    /// Raised before the scene's objects are created. Subscribers can remove the words that they handle from `detail`.
    Event<Scene&> sceneLoading;
    Event<Scene&> sceneLoaded;

    // Called by the frame loop.
    void Step();
    /// Completes the loads of new scenes. Called after OnStart has run on their objects.
    void FinishLoads();

private:
    struct SceneBuild;
    struct QueuedLoad {
        std::shared_ptr<SceneLoad> load;
        std::string name;
        SceneLoadMode mode;
        int framesLeft;
        bool isSceneBuilt = false;
        // Empty until BuildAhead() has read the scene's documents. Contains nullptr if the scene can't be loaded.
        std::optional<std::shared_ptr<SceneBuild>> build = {};
    };
    std::shared_ptr<SceneBuild> BeginBuild(const std::string& address);
    Task<> CreateObjects(SceneBuild& build);
    bool ContinueBuilding(SceneBuild& build, std::function<bool()> isTimeOver);
    bool BuildAhead(size_t index);
    void Build(size_t index);
    std::unique_ptr<Scene> NewScene(std::string_view name) const;
    void Remove(Scene& scene);

    World& world;
    std::vector<std::unique_ptr<Scene>> loadedScenes;
    Scene* activeScene = nullptr;
    std::vector<QueuedLoad> queuedLoads;
};

}  // namespace Corvane::Engine
