#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Load.h"
#include "engine/scene/Object.h"

namespace Corvane::Engine {

/// A set of objects that comes and goes as one.
class Scene : public Entity {
public:
    std::string name;
    int index = -1;      ///< in the list of scenes
    std::string detail;  ///< "gallery/figures" is the scene "gallery", asked for with the detail "figures"
    std::vector<Object*> roots;
};

/// A scene on its way. Done when OnStart has run on its objects.
class SceneLoad : public Load {
public:
    /// While it is held, the load stops at 0.9 and the old scene runs on.
    bool isHeld = false;
    Ref<Scene> scene;  ///< none until it is there
};

enum class SceneMode { Replace, Add };

/// The scenes that are loaded. They come from content by name, or by their place in the list of "scenes/list".
///
/// While somebody plays, a scene that "isMadeAhead" is made over several frames, and the old one runs on meanwhile:
/// that spares the player a long frame. Its components must do nothing before OnCreate.
class Scenes {
public:
    explicit Scenes(World& world);
    ~Scenes();

    /// Replace takes away all other scenes, but not objects that outlive scenes. An unknown name fails.
    std::shared_ptr<SceneLoad> Load(std::string_view name, SceneMode mode = SceneMode::Replace, bool isHeld = false);
    std::shared_ptr<SceneLoad> Load(int index, SceneMode mode = SceneMode::Replace, bool isHeld = false);
    std::shared_ptr<Engine::Load> Unload(Scene& scene);

    /// Where new objects go that have no parent.
    Scene& Active() const { return *active; }
    void SetActive(Scene& scene) { active = &scene; }
    Scene* Find(std::string_view name) const;
    Scene* Find(int index) const;
    const std::vector<std::unique_ptr<Scene>>& Loaded() const { return loaded; }
    int IndexOf(std::string_view name) const;
    std::string NameOf(int index) const;

    /// Before its objects are made. Whoever is meant by a word of its detail may take that away.
    Event<Scene&> sceneNamed;
    Event<Scene&> sceneLoaded;

    // For the frame loop.
    void Step();
    /// After OnStart ran on all new objects.
    void FinishLoads();

private:
    struct Making;
    struct Waiting {
        std::shared_ptr<SceneLoad> load;
        std::string name;
        SceneMode mode;
        int frames;
        bool isBuilt = false;
        std::optional<std::shared_ptr<Making>> making = {};  // once it has begun; null if it cannot be loaded
    };
    std::shared_ptr<Making> Begin(const std::string& name);
    Task<> MakeObjects(Making& making);
    bool GoOn(Making& making, std::function<bool()> isTimeOver);
    bool MakeAhead(size_t index);
    void Build(size_t index);
    std::unique_ptr<Scene> NewScene(std::string_view name) const;
    void Remove(Scene& scene);

    World& world;
    std::vector<std::unique_ptr<Scene>> loaded;
    Scene* active = nullptr;
    std::vector<Waiting> waiting;
};

}  // namespace Corvane::Engine
