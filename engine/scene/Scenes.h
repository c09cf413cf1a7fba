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
    int index = -1;      ///< in the list of scenes, or -1
    std::string detail;  ///< "gallery/figures" loads the scene "gallery" with the detail "figures"
    std::vector<Object*> roots;
};

/// A scene that is being loaded. Done when OnStart has run on its objects.
class SceneLoad : public Load {
public:
    /// While this is true, progress stops at 0.9 and the old scene keeps running.
    bool isHeld = false;
    Ref<Scene> scene;  ///< nullptr until it is loaded
};

enum class SceneMode { Replace, Add };

/// Loads and unloads scenes. They are identified by name or by their index in "scenes/list".
///
/// During play, a scene with "isMadeAhead" is built over several frames while the old one keeps running, to avoid a
/// long frame. Its components must not do anything before OnCreate.
class Scenes {
public:
    explicit Scenes(World& world);
    ~Scenes();

    /// SceneMode::Replace unloads all other scenes, but not persistent objects. The load fails if the name is unknown.
    std::shared_ptr<SceneLoad> Load(std::string_view name, SceneMode mode = SceneMode::Replace, bool isHeld = false);
    std::shared_ptr<SceneLoad> Load(int index, SceneMode mode = SceneMode::Replace, bool isHeld = false);
    std::shared_ptr<Engine::Load> Unload(Scene& scene);

    /// The scene that new objects without a parent belong to.
    Scene& Active() const { return *active; }
    void SetActive(Scene& scene) { active = &scene; }
    Scene* Find(std::string_view name) const;
    Scene* Find(int index) const;
    const std::vector<std::unique_ptr<Scene>>& Loaded() const { return loaded; }
    int IndexOf(std::string_view name) const;
    std::string NameOf(int index) const;

    /// Raised before the scene's objects are created. Subscribers can remove the words that they handle from `detail`.
    Event<Scene&> sceneNamed;
    Event<Scene&> sceneLoaded;

    // Called by the frame loop.
    void Step();
    /// Called after OnStart has run on all new objects.
    void FinishLoads();

private:
    struct SceneBuild;
    struct Waiting {
        std::shared_ptr<SceneLoad> load;
        std::string name;
        SceneMode mode;
        int frames;
        bool isBuilt = false;
        // Set once the documents were requested. Contains nullptr if that failed.
        std::optional<std::shared_ptr<SceneBuild>> making = {};
    };
    std::shared_ptr<SceneBuild> Begin(const std::string& address);
    Task<> MakeObjects(SceneBuild& build);
    bool ContinueBuilding(SceneBuild& build, std::function<bool()> isTimeOver);
    bool BuildAhead(size_t index);
    void Build(size_t index);
    std::unique_ptr<Scene> NewScene(std::string_view name) const;
    void Remove(Scene& scene);

    World& world;
    std::vector<std::unique_ptr<Scene>> loaded;
    Scene* active = nullptr;
    std::vector<Waiting> waiting;
};

}  // namespace Corvane::Engine
