#include "game/menu/app/GameModeWrapper.h"

#include "engine/content/Content.h"

namespace Corvane::KeldarFootball {

bool GameModeWrapper::CanLoad() const {
    return World::Get().Use<Content>().Exists("templates/" + Address() + ".json");
}

Routine GameModeWrapper::Load(Object& menu) {
    World& world = menu.GetWorld();
    // The menu may go while the window is on its way.
    const auto made = std::make_shared<Ref<Object>>();
    const auto make = [&world, made, parent = Ref<Object>(&menu), address = Address()] {
        if (!parent || world.loads.Fails(address)) return false;
        *made = world.Spawn(address, parent);
        return *made && (*made)->Get<MenuScreen>();
    };
    for (int attempt = 0; attempt < kAttempts && !mode && CanLoad(); ++attempt) {
        const auto load = world.loads.Begin(make);
        co_await load;
        if (load->Succeeded()) mode = (*made)->Get<MenuScreen>();
        if (!mode && *made) (*made)->Destroy();
    }
}

Routine GameModeWrapper::Unload() {
    if (!mode) co_return;
    World& world = mode->GetWorld();
    mode->GetObject().Destroy();
    mode = nullptr;
    co_await NextFrame();
    const auto release = world.Use<Content>().ReleaseUnused();
    co_await release;
}

}  // namespace Corvane::KeldarFootball
