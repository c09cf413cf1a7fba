#pragma once

#include "engine/content/Asset.h"
#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// Manages a menu screen that is loaded on demand from the template "menu/NAME".
class GameModeWrapper {
public:
    explicit GameModeWrapper(std::string_view name) : name(name), templateReference("menu/" + this->name) {}

    const std::string& Name() const { return name; }
    /// The screen, or nullptr if it isn't loaded.
    MenuScreen* Mode() const { return mode; }

    /// Loads the screen as a hidden child of `parent`. If it can't be loaded, Mode() remains nullptr.
    Routine Load(Object& parent);
    Routine Unload();

private:
    static constexpr int kAttempts = 3;
    std::string name;
    Asset<Template> templateReference;
    Ref<MenuScreen> mode;
};

}  // namespace Corvane::KeldarFootball
