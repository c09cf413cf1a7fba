// Part of MainMenu: startup, after the splash screen and after each match or level.

#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/device/Services.h"
#include "engine/draw/Renderer.h"
#include "engine/scene/FrameBudget.h"
#include "game/catalogue/modes/TrophyDatabase.h"
#include "game/foundation/basics/Core.h"
#include "game/foundation/basics/Hashes.h"
#include "game/foundation/saves/GameData.h"
#include "game/foundation/saves/SaveTransaction.h"
#include "game/foundation/widgets/StagedPictures.h"
#include "game/menu/app/MainMenu.h"
#include "game/menu/app/MenuCover.h"
#include "game/modes/CareerProgress.h"
#include "game/modes/Leveling.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr float kRetryPause = 0.5f;
constexpr int kHasUnlocked = 2;  // already unlocked, so no animation is needed

void RememberVersion() {
    const std::string key = Utils::CoinsHash(Core::LastInstalledVersionKey);
    if (GameData::IntOr(key, 0) < Core::AppVersion()) GameData::SetInt(key, Core::AppVersion());
}

}  // namespace

Routine MainMenu::Start() {
    GetWorld().Use<Device>().SetScreenSleeps(true);
    GetWorld().Use<Input>().allowsMultiTouch = false;
    PlayMusic();
    RememberVersion();
    for (const char* once : {"modesButtonUnlock", "achievementCategoriesLocked"}) {
        GetWorld().Use<Preferences>().SetInt(once, kHasUnlocked);
    }
    {
        const MenuGuard guard(*this, LoadingType::None);
        co_await GetWorld().YieldFrame();
        co_await PrepareModes();
        home->SetupMode();
        co_await RetryFailedSaves();
        for (MenuEntry* entry : MenuEntries()) co_await entry->OnMenuStart();
        co_await AskForReview();
    }
    CountTrophy();
    ReturnFromPlay(ReturnState::Find());
    co_await Until([this] { return bool(currentScreen); });
    startDone = true;
}

/// Covers the menu until its first screen, or a dialog that comes before it, is completely rendered.
Routine MainMenu::CoverUntilRendered() {
    constexpr int kFirstFrames = 3, kMostFrames = 180;  // nothing is visible before the first ones
    Renderer* picture = GetWorld().waitsForWorkers ? nullptr : Renderer::Find();
    if (!picture) co_return;
    const Ref<MenuCover> cover = GetWorld().FindFirst<MenuCover>();
    if (!cover) loadingAnim->AcquireVisible();
    co_await Until([this] { return currentScreen || confirmWindow->IsUp(); });
    const auto isWhole = [&] { return StagedPictures::AreAllReady(GetWorld()) && picture->IsComplete(); };
    for (int frame = 0; frame < kFirstFrames || (frame < kMostFrames && !isWhole()); ++frame) co_await NextFrame();
    cover ? cover->Uncover() : loadingAnim->Release();
}

// ---- Before the first screen ----

/// Loads the saved progress of all modes, or starts from scratch.
Routine MainMenu::PrepareModes() {
    const auto entries = MenuEntries();
    for (auto next = entries.begin(); next != entries.end(); co_await GetWorld().YieldFrame()) {
        const SaveTransaction together;
        const FrameBudget share(GetWorld());
        while (next != entries.end() && !share.IsOver()) (*next++)->Prepare();
    }
}

/// Retries failed saves of the last match until they succeed, with a dialog before each attempt.
Routine MainMenu::RetryFailedSaves() {
    const auto isDirty = [] { return ProgressManager::Instance().HasDirty() || Currency::Instance().IsDirty(); };
    auto& preferences = GetWorld().Use<Preferences>();
    preferences.Save();  // includes counters changed since the last save
    if (preferences.IsSaving()) co_await Until([&] { return !preferences.IsSaving(); });
    while (isDirty()) {
        Ask(*this, ConfirmWindowContext::SaveGameFail);
        co_await Until([this] { return confirmWindow->IsHidden(); });
        const MenuGuard guard(*this, LoadingType::Main);
        co_await RealSeconds(kRetryPause);
        ProgressManager::Instance().SaveDirty();
    }
}

Routine MainMenu::AskForReview() {
    if (GameData::IntOr(Core::ShowRateDialogKey, 0) != 1) co_return;
    GameData::SetInt(Core::ShowRateDialogKey, 0);
    const MenuGuard guard(*this, LoadingType::Main);
    const auto isOver = std::make_shared<bool>(false);
    GetWorld().Use<Services>().review->Ask([isOver](bool) { *isOver = true; });
    co_await Until([&] { return *isOver; });
}

// ---- Choosing the first screen ----

void MainMenu::ReturnFromPlay(const ReturnState& found) {
    const MenuDestination way = MenuDestination::For(found);
    auto& preferences = GetWorld().Use<Preferences>();
    if (!way.keepsFinished) preferences.SetInt("finished", 0);
    if (!way.keepsReward) preferences.SetInt("reward", 0);
    if (found.levelUp) ClaimLevelUp();
    GameInfo::Instance().isLevelsDebug = false;
    if (MenuMode* played = FindMode(found.game)) played->Leave();
    switch (way.to) {
        case MenuDestination::To::Home:
            return ResetWindows(false);
        case MenuDestination::To::Mode:
            return OpenEntry(way.mode);
        case MenuDestination::To::Shop:
            return GameToShop(*way.mode);
        case MenuDestination::To::Finished:
            return CupFinished(found.finished);
        case MenuDestination::To::Reward: {
            const TrophyDefinition& trophy = *Database::Get<TrophyDatabase>().GetTrophyByType(way.mode->game);
            if (trophy.careerId > 0) CareerProgress::Instance().AddAndCompleteNode(trophy.careerId);
            return RewardScreen(trophy.id);
        }
    }
}

}  // namespace Corvane::KeldarFootball
