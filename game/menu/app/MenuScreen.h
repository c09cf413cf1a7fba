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

    /// Prepares the window. Called once after loading, before the window is first shown.
    virtual void SetupMode() {}
    /// Sets the texts that aren't defined in the template. Called when the window is enabled, and when the language
    /// changes.
    virtual void UpdateTexts() {}
    /// Updates the badges for new items. Called whenever the number of new items may have changed.
    virtual void UpdateBadges() {}
    /// Clears the selection. Called before the player returns to the home screen, or to this screen from the shop.
    virtual void ResetWindow() {}

    /// Returns whether the header's Home and Back buttons are ignored, because an action must not be interrupted.
    virtual bool BlocksInput() const { return false; }
    /// Closes the topmost layer, such as a details panel. Returns false if there is none, so that Back leaves the
    /// screen.
    virtual bool CloseTopLayer() { return false; }
    /// Goes back to the entry's `backTarget`, or to the home screen if it has none.
    void BackClicked() override;

    void Show() override;
    bool IsAnimating() const override { return isSlidingIn; }
    void AnimationFinished(MenuWindowAnimationType type) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    /// Returns the screen's menu entry, or nullptr for the home screen and for windows without an entry.
    const MenuEntry* Entry() const { return entry; }
    void SetEntry(const MenuEntry* value) { entry = value; }

protected:
    /// Returns the menu, which always outlives the screen.
    MainMenu& Menu() const;

private:
    const MenuEntry* entry = nullptr;
    bool isSlidingIn = false;
};

}  // namespace Corvane::KeldarFootball
