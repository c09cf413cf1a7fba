#pragma once

#include "engine/base/Routine.h"
#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// A window of the menu, by name, while it is loaded and while it is not.
class GameModeWrapper {
public:
    explicit GameModeWrapper(std::string_view name) : name(name) {}

    const std::string& Name() const { return name; }
    std::string Address() const { return "menu/" + name; }
    /// None until it is loaded.
    MenuScreen* Mode() const { return mode; }
    /// Whether it ships at all.
    bool CanLoad() const;

    /// Hangs the window below the menu, set up and hidden. It tries three times; Mode() tells how it ended.
    Routine Load(Object& menu);
    Routine Unload();

private:
    static constexpr int kAttempts = 3;
    std::string name;
    Ref<MenuScreen> mode;
};

}  // namespace Corvane::KeldarFootball
