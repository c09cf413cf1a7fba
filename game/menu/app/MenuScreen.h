#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

class MainMenu;
class MenuEntry;

/// A full screen of the menu. Its template "menu/NAME" has a MenuScreen on its root, or a derived component if it needs
/// code of its own. The menu loads it on first use as its own child, so that buttons can call
/// "MainMenu.GoTo(\"shop\")", and shows and hides it by its canvas:
///
///     { "name": "Help", "rect": { "anchor": "fill" }, "Canvas": { "enabled": false }, "Group": {},
///       "Animator": { "machine": "machines/screen", "usesRealTime": true }, "MenuScreen": { "canvas": "." },
///       "children": [ { "name": "Safe", "SafeArea": {}, "children": [ ... ] } ] }
///
/// The header covers the top 108 units. The state machine "screen" slides in the child "Page", which fills the screen.
class MenuScreen : public MenuWindow {
public:
    static void Describe(Type<MenuScreen>& type);

    /// Called once after the window was loaded, before it is first shown.
    virtual void SetupMode() {}
    /// Sets the texts that don't come from the template. Called whenever the window is enabled or the language changes.
    virtual void UpdateTexts() {}
    /// Called when the badge of an entry may have changed; see MainMenu::News.
    virtual void UpdateBadges() {}
    /// Clears the selection. Called when the player goes home or returns from the shop.
    virtual void ResetWindow() {}

    /// True while something must not be interrupted. The header's home and Back buttons are ignored then.
    virtual bool BlocksInput() const { return false; }
    /// Closes the topmost layer, such as a list over a list. Returns false if there is none; then Back leaves.
    virtual bool CloseLayer() { return false; }
    /// Returns to the screen that its entry names, or to home.
    void BackClicked() override;

    void Show() override;
    bool IsAnimating() const override { return isArriving; }
    void AnimationFinished(MenuWindowAnimationType type) override;
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

    /// Its entry in the menu; nullptr for home and for windows without an entry.
    const MenuEntry* Entry() const { return entry; }
    void SetEntry(const MenuEntry* value) { entry = value; }

protected:
    /// The menu, which always outlives the screen.
    MainMenu& Menu() const;

private:
    const MenuEntry* entry = nullptr;
    bool isArriving = false;
};

}  // namespace Corvane::KeldarFootball
