// Part of MainMenu: starting a match or level.

#include "game/foundation/basics/Core.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/menu/app/MainMenu.h"

namespace Corvane::KeldarFootball {

void MainMenu::PlayClicked() {
    AudioManager::Play(SoundType::PlayClick);
    StartRoutine(LoadScene(Core::SceneMain));
}

void MainMenu::PlayPratciseClicked(bool isMatch) {
    StartRoutine(LoadScene(isMatch ? Core::SceneMain : Core::ScenePratcise));
}

/// Loads another scene, and switches to it once the music has faded out and no sound is playing.
Routine MainMenu::LoadScene(int scene) {
    if (isLoadingScene) co_return;
    isLoadingScene = true;
    const MenuGuard guard(*this, LoadingType::Main);
    GameData::ApplyChanges();
    bgMusic->FadeOut();
    const auto load = GetWorld().scenes.Load(scene, SceneLoadMode::Replace, true);
    while (!load->IsDone()) {
        const AudioManager* audio = AudioManager::Instance();
        if (load->progress >= 0.9f && !(audio && audio->IsPlaying()) && !bgMusic->IsFading())
            load->isActivationOnHold = false;
        co_await NextFrame();
    }
    // This is only reached if loading has failed. Otherwise, the new scene has already replaced this menu.
    isLoadingScene = false;
    PlayMusic();
    ShowErrorToast();
}

void MainMenu::PlayMusic() {
    if (StoredSettings::Music()) bgMusic->FadeIn();
}

}  // namespace Corvane::KeldarFootball
