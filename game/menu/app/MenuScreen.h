#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

class MainMenu;
class MenuEntry;

/// A full-screen page of the menu. Its template "menu/NAME" has a MenuScreen component on its root, or a derived
/// component if the screen needs its own code. The menu creates the screen on first use, as its own child, so that
/// buttons can call "MainMenu.GoTo(\"shop\")". It shows and hides the screen by enabling or disabling the screen's
/// canvas:
///
///     { "name": "Help", "rect": { "anchor": "fill" }, "Canvas": { "enabled": false }, "Group": {},
///       "Animator": { "machine": "machines/screen", "usesRealTime": true }, "MenuScreen": { "canvas": "." },
///       "children": [ { "name": "Safe", "SafeArea": {}, "children": [ ... ] } ] }
///
/// The header covers the top 108 units. The state machine "screen" slides in the child "Page", which fills the screen.
class MenuScreen : public MenuWindow {
public:
    static void Describe(Type<MenuScreen>& type);

    /// One-time setup. Called after the screen has loaded, before it is first shown.
    virtual void SetupMode() {}
    /// Sets the texts that aren't defined in the template. Called when the screen is enabled, and when the language
    /// changes.
    virtual void UpdateTexts() {}
    /// Updates the badges for new items. Called whenever the number of new items may have changed.
    virtual void UpdateBadges() {}
    /// Clears the player's selection on this screen. Called when the player goes to the home screen, or returns to this
    /// screen from the shop.
    virtual void ResetWindow() {}

    /// Whether the Home and Back buttons are ignored, for example during an animation that must not be interrupted.
    virtual bool BlocksInput() const { return false; }
    /// Closes the topmost layer, such as a details panel. Returns false if there is none, in which case the Back button
    /// leaves the screen.
    virtual bool CloseTopLayer() { return false; }
    /// Returns to the screen given by the menu entry's `backScreenName`, or to the home screen if the entry has none.
    void BackClicked() override;

    void Show() override;
    bool IsAnimating() const override { return isSlidingIn; }
    void AnimationFinished(MenuWindowAnimationType type) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    /// Set this before Show if the player returns to the screen, which then slides in from the left, not the right.
    bool isReturning = false;

    /// The screen's menu entry, or nullptr for the home screen and for screens without an entry.
    const MenuEntry* Entry() const { return entry; }
    void SetEntry(const MenuEntry* newEntry) { entry = newEntry; }

protected:
    /// The menu, which always outlives the screen.
    MainMenu& Menu() const;

private:
    const MenuEntry* entry = nullptr;
    bool isSlidingIn = false;
};

}  // namespace Corvane::KeldarFootball
