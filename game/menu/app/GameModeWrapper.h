#pragma once

#include "engine/content/Asset.h"
#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// Loads and unloads a menu window. The window is created from the template "menu/NAME".
class GameModeWrapper {
public:
    explicit GameModeWrapper(std::string_view name) : name(name), templateReference("menu/" + this->name) {}

    const std::string& Name() const { return name; }
    /// The loaded window, or nullptr.
    MenuScreen* Mode() const { return mode; }

    /// Creates the window as a hidden child of `parent`. Makes up to three attempts. If all of them fail, Mode() is
    /// nullptr.
    Routine Load(Object& parent);
    Routine Unload();

private:
    static constexpr int kAttempts = 3;
    std::string name;
    Asset<Template> templateReference;
    Ref<MenuScreen> mode;
};

}  // namespace Corvane::KeldarFootball
