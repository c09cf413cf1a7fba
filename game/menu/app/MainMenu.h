#pragma once

#include "game/foundation/app/GameInfo.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/windows/Bublinka.h"
#include "game/foundation/windows/ConfirmWindow.h"
#include "game/foundation/windows/HelpWindow.h"
#include "game/foundation/windows/NotEnoughMoney.h"
#include "game/menu/app/GameModeWrapper.h"
#include "game/menu/app/MainMenuTutorial.h"
#include "game/menu/app/MenuDestination.h"
#include "game/menu/app/MenuGuard.h"
#include "game/menu/app/MenuWindows.h"
#include "game/menu/app/RateWindow.h"
#include "game/menu/app/TopLeftMenu.h"

namespace Corvane::KeldarFootball {

/// The main menu, one per "main_menu" scene. Loads the windows of screens and modes on demand, and navigates between
/// them. Accesses screens and modes only through their entries (MenuEntry.h). Reports achievements and quests through
/// ProgressEvents, as matches do.
class MainMenu : public MenuWindow, public MainMenuHost, public IConfirmWindowClient {
public:
    static void Describe(Type<MainMenu>& type);
    /// The current menu, or nullptr outside the menu scene.
    static MainMenu* Instance() { return dynamic_cast<MainMenu*>(MainMenuHost::Instance()); }

    // ---- State: MainMenu.cpp ----

    /// The template name of the current screen, such as "home" or "shop". Empty if no screen is open. The match preview
    /// of every mode is "quick-match".
    std::string_view CurrentScreenName() const;
    /// True if the current screen accepts input, which means that nothing is loading or animating.
    bool IsAcceptingInput() const;
    /// True while a tip is shown over the darkened screen.
    bool IsShowingTip() const { return !tutorial->IsHidden(); }
    /// True while the kit selection or a dialog (except the rating dialog) is open on top of the current screen.
    bool IsCovered() const;
    /// The mode whose window, team selection or match preview is open, or nullptr.
    MenuMode* CurrentGameMode() const;
    /// True if the home screen is available, because the player has completed the training or the training's save can't
    /// be read. Otherwise, the training map replaces the home screen.
    bool IsHomeUnlocked() const;
    /// The training map while it replaces the home screen, otherwise nullptr.
    MenuEntry* HomeReplacement() const;
    /// True once startup is complete and the first screen is shown.
    bool HasStarted() const { return isStartupDone; }
    /// True while a MenuGuard blocks the menu's buttons.
    bool BlockButtons() const { return guardCount > 0; }
    PreviousContext PreviousSelectedContext;

    // ---- Screens: MainMenuScreens.cpp ----

    /// Opens a screen with a click sound. Called by MainMenuButton and by tiles; other buttons bind
    /// `"MainMenu.GoTo(\"settings\")"`. Loads the screen's window if necessary. If loading fails, shows a toast and
    /// stays on the current screen. Does nothing if the entry doesn't exist or is already open, or while buttons are
    /// blocked.
    void GoTo(const std::string& name);
    /// Opens a screen without a click sound. Skips the overview that a mode shows for a running competition.
    void OpenEntry(MenuEntry* entry);
    /// Opens a screen without a click sound, starting with the mode's overview, if any. Unlike GoTo, keeps the last
    /// selection, and reopens the screen if it is already open.
    void OpenOverview(MenuEntry* entry);
    /// Replaces the current screen and the header, and shows the screen's tip on the first visit. Called by
    /// MenuEntry::Open. `screenOverride` and `titleOverride` replace the entry's own screen and title.
    void SwitchTo(MenuEntry& entry, MenuScreen* screenOverride = nullptr, std::string_view titleOverride = {});
    /// Returns to the home screen, or to the training map that replaces it. `isRequestedByPlayer`: plays a click sound,
    /// and does nothing if the current screen blocks input.
    void ResetWindows(bool isRequestedByPlayer);
    /// The loaded window with this name, or nullptr.
    MenuScreen* FindWindow(std::string_view name) const;
    template <class T>
    T* FindWindow(std::string_view name) const {
        return dynamic_cast<T*>(FindWindow(name));
    }
    /// Loads a window unless it is already loaded. If loading fails, the window stays nullptr. `name` must outlive the
    /// routine.
    Routine LoadWindow(std::string_view name, LoadingType type);
    /// Shows the toast "Something went wrong".
    void ShowError();
    /// Tints the backdrop with the pressed button's colour. The screen that opens keeps the tint.
    void MainMenuButtonDown(Color color);
    void MainMenuButtonUp() { wasButtonReleased = true; }
    /// Changes the header's title, for screens whose title depends on their content.
    void ChangeHeader(std::string_view text) { topLeftMenu->SetTitle(text); }

    // ---- Back: MainMenuBack.cpp ----

    /// `isHeaderButton`: true for the header's Back button, which goes back one step. Otherwise returns to the home
    /// screen.
    void BackClicked(bool isHeaderButton) override;
    using MenuWindow::BackClicked;
    /// Closes the topmost window or dialog. Called for the device's Back key.
    void DeviceBackClicked();
    void ShowQuitConfirmWindow();
    /// Opens a dialog with a question or a notice. `titleSuffix` is appended to its title.
    /// ConfirmWindowContext::Unknown is confirmed immediately, without a dialog.
    void ShowConfirmDialog(IConfirmWindowClient& client, ConfirmWindowContext question, std::string titleSuffix = {});

    /// Loads the rating dialog and opens it. Only debug tools call this; the game uses the app store's own review
    /// dialog.
    void AskForRating();

    // ---- Shop: MainMenuShop.cpp ----

    /// Opens the shop at a tab: 0 energy, 1 coins, 2 kits.
    void ShopClicked(int tab);
    /// Like ShopClicked, but without the click sound.
    void ShowShop(int tab) override;
    /// Opens the shop after a match or level. The shop's Back button returns to the mode `from`.
    void GameToShop(const MenuMode& from);
    void ShopBackClicked();

    // ---- Teams, kits and match preview: MainMenuTeams.cpp ----

    void SelectTeam(MenuMode& mode);
    /// Shows the overview of a running season or tournament.
    void ShowModeInfo(MenuMode& mode);
    void ShowMatchPreview(const MatchPreview& preview);
    void CancelMatchPreview();
    void ChooseKitWindowClicked(MenuMode& mode);
    /// Starts loading a team's crest or flag. The menu only shows a window once this image has loaded.
    void PreloadTeamLogo(int teamId);

    // ---- Starting matches and levels: MainMenuLaunch.cpp. Fill in GameInfo first. ----

    void PlayClicked();
    /// `isMatch`: whether the level is played in the match scene.
    void PlayPratciseClicked(bool isMatch);

    // ---- Trophies, experience levels and finished competitions: MainMenuReturns.cpp ----

    /// Replaces the current screen with the trophy screen, then calls the mode's OnRewardClosed, even if the trophy
    /// couldn't be shown.
    void RewardScreen(int trophyId);
    /// Announces a new experience level, then opens the training map. Only debug tools call this; in the game, players
    /// just see the experience bar grow.
    void LevelUp(int oldLevel, int newLevel);
    /// Announces that a competition has ended, or that the player has qualified for a cup's matches. Then returns to
    /// the mode or, after the training, to the home screen. `type`: the result (Core::Type...).
    void CupFinished(int type);
    /// Announces that a competition restarts. Finishes when the player closes the notice.
    Routine CupUpdated(int type);

    // ---- Coins and energy, with their counters: MainMenuServices.cpp ----

    /// Spends coins. Returns false and opens a dialog if the player has too few. `checkOnly`: only checks the balance.
    bool UseCoins(int amount, bool checkOnly = false);
    void GiveCoins(int amount, bool isAnimated);
    /// Animates the coin counter by `gained` coins, which must already have been added to the balance.
    void AnimateCoinCounter(int gained) { topLeftMenu->UpdateCurrency(gained); }
    int GetCoins() const { return Currency::Instance().Coins(); }
    bool UseEnergy(int units, bool checkOnly = false);
    void RefillEnergy(int units);
    int GetCurrentEnergy() const { return Energy::Instance().EnergyCount(); }

    // ---- Badges: MainMenuServices.cpp ----

    /// The number of new items on a screen, or 0 if there is no such screen.
    static int NewItemCount(std::string_view name);
    /// Updates all visible badges. Call this after the player has claimed, won or viewed something.
    void UpdateBadges();

    /// The menu's background music, which the settings screen turns on and off.
    AudioMusic& Music() const { return *bgMusic; }

    // ---- Callbacks from the engine and from dialogs ----

    void DialogConfirm(ConfirmWindowContext context) override;
    void OnCreate() override;
    void Update() override;

private:
    friend class MenuGuard;

    // Startup
    Routine Start();
    Routine PrepareEntries();
    Routine CoverUntilRendered();
    Routine RetryFailedSaves();
    Routine RequestStoreReview();
    void OpenFirstScreen(const ReturnState& state);
    void ClaimLevelUp();
    void PlayMusic();

    // Screens
    GameModeWrapper& FindOrAddWrapper(std::string_view name);
    Routine UnloadOtherModes();
    Routine SwitchTo(MenuEntry* entry, bool skipOverview);
    Routine GoHome();
    Routine EnterShop(MenuEntry* shop, int tab);
    Routine ReturnFromShop(MenuEntry* previousEntry);
    void CloseCurrentScreen();
    Routine ShowRateWindow();
    void FadeInBackdrop();
    void ShowTip(const MenuEntry& entry);
    bool IsAtHome() const;
    bool IsPreviewing() const;

    // Teams, trophies and matches
    Routine OpenTeamSelection(MenuMode* mode, bool isOverview);
    Routine OpenMatchPreview(MatchPreview preview);
    Routine OpenKitChooser(MenuMode* mode);
    template <class Presenter, class... Arguments>
    Routine ShowUntilHidden(std::string_view name, void (Presenter::*show)(Arguments...),
                            std::type_identity_t<Arguments>... arguments);
    Routine ShowReward(int trophyId);
    void CountTrophyAchievements();
    Routine ShowLevelUp(int oldLevel, int newLevel);
    Routine ShowFinished(int type);
    void MarkUnlockedModes();
    Routine LoadScene(int scene);
    bool CheckBalance(int available, int required, bool isCoins);

    Ref<Graphic> bgEffectImage;  ///< tints the backdrop
    Ref<Object> windows;         ///< parent of all loaded windows
    Ref<TopLeftMenu> topLeftMenu;
    Ref<MenuScreen> home;
    Ref<ConfirmWindow> confirmWindow;
    Ref<HelpWindow> helpPopupWindow;
    Ref<NotEnoughMoney> notEnoughMoneyWindow;
    Ref<RateWindow> rateWindow;  ///< nullptr unless it is open
    Ref<MainMenuTutorial> tutorial;
    Ref<Bublinka> toast;
    Ref<MenuIndicator> loadingAnim, gameModeLoadingAnim;  ///< full-screen; on top of the current screen
    Ref<AudioMusic> bgMusic;

    std::deque<GameModeWrapper> gameModes;  ///< windows requested so far; references to the elements stay valid
    MenuEntry* currentEntry = nullptr;      ///< nullptr on the home screen
    Ref<MenuScreen> currentScreen;
    int guardCount = 0;
    int waitingForLoadCount = 0;     ///< number of crests and flags that are still loading
    float baseAlpha = 0;             ///< opacity of the tinted backdrop
    bool wasButtonReleased = false;  ///< true if a button was released in this frame
    bool hasStartupBegun = false, isStartupDone = false, isCelebrating = false, isAskingForRating = false,
         isLoadingScene = false;
};

}  // namespace Corvane::KeldarFootball
