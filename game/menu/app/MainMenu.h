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
/// them. Knows them only through their entries (MenuEntry.h). Counts achievements and quests through Tally, as a match
/// does.
class MainMenu : public MenuWindow, public MainMenuHost, public IConfirmWindowClient {
public:
    static void Describe(Type<MainMenu>& type);
    /// nullptr outside the menu.
    static MainMenu* Instance() { return dynamic_cast<MainMenu*>(MainMenuHost::Instance()); }

    // ---- Current state: MainMenu.cpp ----

    /// The current screen: name of its entry, or "home", "finished", "reward" or "team-selection". Empty if none.
    std::string_view CurrentScreenName() const;
    /// True if the current screen accepts input: nothing is loading or animating.
    bool IsAcceptingInput() const;
    /// True while a tip is shown over the darkened screen.
    bool IsShowingTip() const { return !tutorial->IsHidden(); }
    /// True while a dialog or the kit selection is open on top of the current screen.
    bool IsCovered() const;
    /// The mode whose window, team selection or match preview is open, or nullptr.
    MenuMode* CurrentGameMode() const;
    /// True once trophy 7 is claimed, or if the training can't be loaded. Otherwise the training map replaces home.
    bool IsHomeUnlocked() const;
    /// The training map while it replaces home, otherwise nullptr.
    MenuEntry* HomeReplacement() const;
    /// True once startup is complete and the first screen is shown.
    bool HasStarted() const { return startDone; }
    /// True while a MenuGuard exists. The menu's buttons are ignored then.
    bool BlockButtons() const { return guards > 0; }
    PreviousContext PreviousSelectedContext;

    // ---- Screens: MainMenuScreens.cpp ----

    /// Opens a screen with a click sound. Called by MainMenuButton and tiles; other buttons bind
    /// `"MainMenu.GoTo(\"settings\")"`. Loads the window if necessary; if that fails, shows a toast and stays on the
    /// current screen. Does nothing if no entry has this name, or while buttons are blocked.
    void GoTo(const std::string& name);
    /// Like GoTo, but silent, and skips any overview.
    void OpenEntry(MenuEntry* entry);
    /// Like GoTo, but silent.
    void OpenOverview(MenuEntry* entry);
    /// Called by MenuEntry::Open. Replaces the current screen by that of the entry, with its header and, on the first
    /// visit, its tip. `instead` and `title` override the entry's screen and title.
    void Enter(MenuEntry& entry, MenuScreen* instead = nullptr, std::string_view title = {});
    /// Returns to home, or to the training map that replaces it. `sound`: requested by the player, so it clicks, and
    /// does nothing if the screen blocks input.
    void ResetWindows(bool sound);
    /// nullptr unless it is loaded.
    MenuScreen* Window(std::string_view name) const;
    template <class T>
    T* Window(std::string_view name) const {
        return dynamic_cast<T*>(Window(name));
    }
    /// Loads a window if necessary. If that fails, Window() stays nullptr. `name` must outlive the routine.
    Routine LoadWindow(std::string_view name, LoadingType type);
    /// Shows the toast "Something went wrong".
    void ShowError();
    /// Tints the backdrop in the colour of the pressed button, also for the screen that opens.
    void MainMenuButtonDown(Color color);
    void MainMenuButtonUp() { isUp = true; }
    /// For screens whose title depends on their content.
    void ChangeHeader(std::string_view text) { topLeftMenu->SetTitle(text); }

    // ---- Back: MainMenuBack.cpp ----

    /// `button`: the header's Back was tapped, which goes one step back. Otherwise returns to home.
    void BackClicked(bool button) override;
    using MenuWindow::BackClicked;
    /// Handles the device's Back key. Acts on the topmost window or dialog.
    void DeviceBackClicked();
    void ShowQuitConfirmWindow();
    /// Opens a yes/no dialog. `about`: added to its title. The question Unknown is confirmed without a dialog.
    void Ask(IConfirmWindowClient& client, ConfirmWindowContext question, std::string about = {});

    /// Opens the rating dialog, which is loaded on demand.
    void AskForRating();

    // ---- Shop: MainMenuShop.cpp ----

    /// Opens the shop. Tabs: 0 energy, 1 coins, 2 kits.
    void ShopClicked(int tab);
    /// Like ShopClicked, but silent.
    void ShowShop(int tab) override;
    /// Opens the shop after a match or level. Back returns to `from`.
    void GameToShop(const MenuMode& from);
    void ShopBackClicked();

    // ---- Teams, kits and match preview: MainMenuTeams.cpp ----

    void SelectTeam(MenuMode& mode);
    /// Shows the overview of a running season or tournament.
    void ShowModeInfo(MenuMode& mode);
    void ShowMatchPreview(const MatchPreview& preview);
    void CancelMatchPreview();
    void ChooseKitWindowClicked(MenuMode& mode);
    /// Starts loading a crest or flag. Windows that are being loaded wait for it.
    void PreloadTeamLogo(int teamId);

    // ---- Starting matches and levels: MainMenuLaunch.cpp. Fill in GameInfo first. ----

    void PlayClicked();
    /// `isMatch`: the level uses the match scene.
    void PlayPratciseClicked(bool isMatch);

    // ---- Trophies, experience levels and finished competitions: MainMenuReturns.cpp ----

    /// Replaces the current screen with a trophy, then calls the mode's OnRewardClosed, even if the trophy wasn't
    /// shown.
    void RewardScreen(int trophyId);
    /// Announces a new experience level, then opens the training map.
    void LevelUp(int from, int to);
    /// Announces the end of a competition (Core::Type...), then returns to its mode.
    void CupFinished(int type);
    /// Announces that a competition restarts. Ends when the player has closed the notice.
    Routine CupUpdated(int type);

    // ---- Coins and energy, with their counters: MainMenuServices.cpp ----

    /// Returns false and shows a dialog if there are too few. `checkOnly`: doesn't spend them.
    bool UseCoins(int sum, bool checkOnly = false);
    void GiveCoins(int reward, bool animate);
    /// Animates the counter. The coins must already have been added.
    void CountCoins(int gained) { topLeftMenu->UpdateCurrency(gained); }
    int GetCoins() const { return Currency::Instance().Coins(); }
    bool UseEnergy(int units, bool checkOnly = false);
    void RefillEnergy(int units);
    int GetCurrentEnergy() const { return Energy::Instance().EnergyCount(); }

    // ---- Badges: MainMenuServices.cpp ----

    /// The number of new items behind an entry; 0 if there is no such entry.
    static int News(std::string_view name);
    /// Updates all badges. Call it after something was claimed, won or seen.
    void UpdateNews();

    /// The menu's music, for the settings.
    AudioMusic& Music() const { return *bgMusic; }

    // ---- Callbacks from the engine and from dialogs ----

    void DialogConfirm(ConfirmWindowContext context) override;
    void OnCreate() override;
    void Update() override;

private:
    friend class MenuGuard;

    // Startup
    Routine Start();
    Routine PrepareModes();
    Routine CoverUntilRendered();
    Routine RetryFailedSaves();
    Routine AskForReview();
    void ReturnFromPlay(const ReturnState& found);
    void ClaimLevelUp();
    void PlayMusic();

    // Screens
    GameModeWrapper& Wrapper(std::string_view name);
    Routine UnloadOthers();
    Routine Enter(MenuEntry* entry, bool level);
    Routine GoHome();
    Routine EnterShop(MenuEntry* shop, int tab);
    Routine ReturnTo(MenuEntry* before);
    void CloseCurrentScreen();
    Routine ShowRateWindow();
    void ColorBackdrop();
    void ShowTip(const MenuEntry& entry);
    bool IsAtHome() const;
    bool IsPreviewing() const;

    // Teams, trophies, play
    Routine ShowTeams(MenuMode* mode, bool isOverview);
    Routine Preview(MatchPreview preview);
    Routine ShowKits(MenuMode* mode);
    template <class Presenter, class... What>
    Routine ShowUntilHidden(std::string_view name, void (Presenter::*begin)(What...),
                            std::type_identity_t<What>... what);
    Routine ShowReward(int trophyId);
    void CountTrophy();
    Routine ShowLevelUp(int from, int to);
    Routine ShowFinished(int type);
    void UnlockModes();
    Routine LoadScene(int scene);
    bool HasEnough(int there, int wanted, bool coins);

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
    Ref<MenuIndicator> loadingAnim, gameModeLoadingAnim;  ///< full-screen; over the current screen
    Ref<AudioMusic> bgMusic;

    std::deque<GameModeWrapper> gameModes;  ///< all requested so far; references stay valid
    MenuEntry* current = nullptr;           ///< nullptr at home
    Ref<MenuScreen> currentScreen;
    int guards = 0;
    int waitingForLoadCount = 0;  ///< crests and flags that are being loaded
    float baseAlpha = 0;          ///< opacity of the tinted backdrop
    bool isUp = false;            ///< a button was released in this frame
    bool startBegan = false, startDone = false, isCelebrating = false, isRating = false, isLeaving = false;
};

}  // namespace Corvane::KeldarFootball
