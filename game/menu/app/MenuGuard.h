#pragma once

#include "game/menu/app/LoadingIndicator.h"

namespace Corvane::KeldarFootball {

class MainMenu;

enum class LoadingType {
    None,     ///< no indicator, but buttons are blocked
    Main,     ///< covers the whole screen, including the header
    Overlay,  ///< a spinner over the current screen
};

/// Blocks the menu's buttons and shows a loading indicator during its lifetime. Create it as a local variable of the
/// coroutine that loads something:
///
///     Routine Shop::Buy() {
///         const MenuGuard guard(Menu(), LoadingType::Overlay);
///         co_await load;
///         if (!load->Succeeded()) co_return Menu().ShowErrorToast();
///         ...
///
/// If there are several guards, the buttons stay blocked until the last one is destroyed.
class MenuGuard {
public:
    MenuGuard(MainMenu& menu, LoadingType type);
    ~MenuGuard();
    MenuGuard(const MenuGuard&) = delete;
    MenuGuard& operator=(const MenuGuard&) = delete;

private:
    Ref<MainMenu> menu;
    Ref<LoadingIndicator> indicator;
};

}  // namespace Corvane::KeldarFootball
