#pragma once

#include "engine/content/Asset.h"
#include "game/menu/app/MenuScreen.h"

namespace Corvane::KeldarFootball {

/// A window of the menu, while it is loaded and while it is not. Its template is "menu/NAME".
class GameModeWrapper {
public:
    explicit GameModeWrapper(std::string_view name) : name(name), templateReference("menu/" + this->name) {}

    const std::string& Name() const { return name; }
    /// None until it is loaded.
    MenuScreen* Mode() const { return mode; }

    /// Hangs the window below another object, started and hidden. It tries three times; Mode() tells how it ended.
    Routine Load(Object& parent);
    Routine Unload();

private:
    static constexpr int kAttempts = 3;
    std::string name;
    Asset<Template> templateReference;
    Ref<MenuScreen> mode;
};

}  // namespace Corvane::KeldarFootball
