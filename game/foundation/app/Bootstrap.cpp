#include "game/foundation/app/Bootstrap.h"

#include "engine/content/Content.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

namespace {
const Register<Bootstrap> kBootstrap;
}

void Bootstrap::Describe(Type<Bootstrap>&) {}

void Bootstrap::OnStart() { LoadScene(Core::SceneSplash); }

void Bootstrap::OnDestroy() {
    if (instance == this) instance = nullptr;
}

void Bootstrap::LoadScene(int sceneId) {
    if (!loading) StartRoutine(Load(sceneId));
}

Routine Bootstrap::Load(int sceneId) {
    loading = true;
    Scenes& scenes = GetWorld().scenes;
    if (current) {
        const auto unload = scenes.Unload(*current);
        co_await unload;
        const auto release = GetWorld().Use<Content>().ReleaseUnused();
        co_await release;
    }
    const auto load = scenes.Load(sceneId, SceneMode::Add);
    co_await load;
    loading = false;
    current = load->scene;
}

}  // namespace Corvane::KeldarFootball
