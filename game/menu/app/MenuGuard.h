#pragma once

#include "game/menu/app/MenuIndicator.h"

namespace Corvane::KeldarFootball {

class MainMenu;

enum class LoadingType {
    None,     ///< nothing is shown, but buttons wait
    Main,     ///< the whole screen: header and home are hidden meanwhile
    Overlay,  ///< a wheel over the screen that is up
};

/// Blocks the menu's buttons and holds a loading picture, and lets go of both at every exit: it is a local of the
/// routine that loads, or a member of whoever must not be interrupted.
///
///     Routine Shop::Buy() {
///         const MenuGuard guard(Menu(), LoadingType::Overlay);
///         co_await load;
///         if (!load->Succeeded()) co_return Menu().ShowError();
///         ...
///
/// Several may live at once; the last one frees the buttons.
class MenuGuard {
public:
    MenuGuard(MainMenu& menu, LoadingType type);
    ~MenuGuard();
    MenuGuard(const MenuGuard&) = delete;
    MenuGuard& operator=(const MenuGuard&) = delete;

private:
    Ref<MainMenu> menu;
    Ref<MenuIndicator> indicator;
};

}  // namespace Corvane::KeldarFootball
