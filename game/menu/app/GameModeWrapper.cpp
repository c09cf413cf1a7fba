#include "game/menu/app/GameModeWrapper.h"

#include "engine/scene/World.h"

namespace Corvane::KeldarFootball {

Routine GameModeWrapper::Load(Object& parent) {
    for (int attempt = 0; attempt < kAttempts && !templateReference.Get(); ++attempt) {
        const auto load = templateReference.StartLoading();
        co_await load;
    }
    if (!templateReference.Get()) {
        if (!templateReference.Exists()) Log::Error("there is no template \"" + templateReference.Address() + "\"");
        co_return;
    }
    const Ref<Object> window = parent.GetWorld().Spawn(templateReference.Address(), &parent);
    co_await NextFrame();  // wait until the screen has started
    if (!window) co_return;
    mode = window->Get<MenuScreen>();
    if (mode) co_return;
    Log::Error(templateReference.Address() + " has no MenuScreen");
    window->Destroy();
}

Routine GameModeWrapper::Unload() {
    templateReference.Release();
    const Ref<MenuScreen> old = std::exchange(mode, nullptr);  // so that later requests load the screen again
    if (!old) co_return;
    Content& content = old->GetWorld().GetService<Content>();
    old->GetObject().Destroy();
    co_await NextFrame();
    const auto release = content.ReleaseUnusedDocuments();
    co_await release;
}

}  // namespace Corvane::KeldarFootball
