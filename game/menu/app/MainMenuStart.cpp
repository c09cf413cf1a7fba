// Part of MainMenu: startup, after the splash screen and after each match or level.

#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/PlatformServices.h"
#include "engine/device/Preferences.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/FrameBudget.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Hashes.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/widgets/RenderedImages.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/app/MenuCover.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kRetryPause = 0.5f;
constexpr int kAlreadyUnlocked = 2;  // preference value that skips the onboarding

void RememberVersion() {
    const std::string key = Utils::CoinsHash(Core::LastInstalledVersionKey);
    if (GameData::GetIntOr(key, 0) < Core::AppVersion()) GameData::SetInt(key, Core::AppVersion());
}

}  // namespace

Routine MainMenu::Start() {
    GetWorld().GetService<Device>().SetScreenSleepAllowed(true);
    GetWorld().GetService<Input>().allowsMultiTouch = false;
    PlayMusic();
    RememberVersion();
    for (const char* key : {"modesButtonUnlock", "achievementCategoriesLocked"}) {
        GetWorld().GetService<Preferences>().SetInt(key, kAlreadyUnlocked);
    }
    {
        const MenuGuard guard(*this, LoadingType::None);
        co_await GetWorld().YieldToNextFrame();
        co_await PrepareEntries();
        home->SetupMode();
        co_await RetryFailedSaves();
        for (MenuEntry* entry : MenuEntries()) co_await entry->OnMenuStart();
        co_await RequestStoreReview();
    }
    CountTrophyAchievements();
    OpenFirstScreen(ReturnState::Collect());
    co_await Until([this] { return bool(currentScreen); });
    isStartupDone = true;
}

/// Covers the menu until its first screen or dialog is completely rendered.
Routine MainMenu::CoverUntilRendered() {
    constexpr int kMinFrames = 3, kMaxFrames = 180;  // in frames; nothing is visible in the first few
    Renderer* renderer = GetWorld().framesWaitForWorkers ? nullptr : Renderer::Current();
    if (!renderer) co_return;
    const Ref<MenuCover> cover = GetWorld().FindFirst<MenuCover>();
    if (!cover) loadingAnim->ShowImmediately();
    co_await Until([this] { return currentScreen || confirmWindow->IsUp(); });
    const auto isRendered = [&] {
        return RenderedImages::AreVisibleImagesReady(GetWorld()) && renderer->IsFrameComplete();
    };
    for (int frame = 0; frame < kMinFrames || (frame < kMaxFrames && !isRendered()); ++frame) co_await NextFrame();
    cover ? cover->RevealMenu() : loadingAnim->Hide();
}

// ---- Before the first screen ----

/// Loads the saved progress of all screens and modes, spread over several frames.
Routine MainMenu::PrepareEntries() {
    const auto entries = MenuEntries();
    for (auto next = entries.begin(); next != entries.end(); co_await GetWorld().YieldToNextFrame()) {
        const SaveTransaction transaction;
        const FrameBudget budget(GetWorld());
        while (next != entries.end() && !budget.IsExhausted()) (*next++)->LoadSavedProgress();
    }
}

/// Retries failed saves of the last match until they succeed, with a dialog before each attempt.
Routine MainMenu::RetryFailedSaves() {
    const auto isDirty = [] { return ProgressManager::Instance().HasDirty() || Currency::Instance().IsDirty(); };
    auto& preferences = GetWorld().GetService<Preferences>();
    preferences.SaveInBackground();  // includes counters that have changed since the last save
    if (preferences.IsSaving()) co_await Until([&] { return !preferences.IsSaving(); });
    while (isDirty()) {
        ShowConfirmDialog(*this, ConfirmWindowContext::SaveGameFail);
        co_await Until([this] { return confirmWindow->IsHidden(); });
        const MenuGuard guard(*this, LoadingType::Main);
        co_await RealSeconds(kRetryPause);
        ProgressManager::Instance().SaveDirty();
    }
}

Routine MainMenu::RequestStoreReview() {
    if (GameData::GetIntOr(Core::ShowRateDialogKey, 0) != 1) co_return;
    GameData::SetInt(Core::ShowRateDialogKey, 0);
    const MenuGuard guard(*this, LoadingType::Main);
    const auto isDone = std::make_shared<bool>(false);
    GetWorld().GetService<PlatformServices>().storeReview->RequestReview([isDone](bool) { *isDone = true; });
    co_await Until([&] { return *isDone; });
}

// ---- Choosing the first screen ----

void MainMenu::OpenFirstScreen(const ReturnState& state) {
    const MenuDestination destination = MenuDestination::Choose(state);
    auto& preferences = GetWorld().GetService<Preferences>();
    if (!destination.shouldKeepFinishedResult) preferences.SetInt("finished", 0);
    if (!destination.shouldKeepRewardResult) preferences.SetInt("reward", 0);
    if (state.hasLevelUp) ClaimLevelUp();
    if (MenuMode* played = FindMode(state.gameType)) played->OnLeave();
    switch (destination.target) {
        case MenuDestination::Target::Home:
            return ResetWindows(false);
        case MenuDestination::Target::Mode:
            return OpenEntry(destination.mode);
        case MenuDestination::Target::Shop:
            return GameToShop(*destination.mode);
        case MenuDestination::Target::Finished:
            return CupFinished(state.finishedResultType);
        case MenuDestination::Target::Reward: {
            const TrophyDefinition& trophy =
                *Database::Get<TrophyDatabase>().GetTrophyByType(destination.mode->gameType);
            if (trophy.careerId > 0) CareerProgress::Instance().AddAndCompleteNode(trophy.careerId);
            return RewardScreen(trophy.id);
        }
    }
}

}  // namespace Corvane::KeldarFootball
