#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Sits on the button of a screen. While that is not built yet, the button looks locked, says "Coming soon", and shakes
/// when it is tapped:
///
///     { "name": "Shop", "template": "ui/tile", "Button": { "click": ["MainMenu.Open(\"shop\")"] },
///       "ComingSoon": { "screen": "shop", "lock": "Soon" }, "children": [ { "name": "Soon", "template":
///       "menu/pieces/soon" } ] }
class ComingSoon : public Component {
public:
    static void Describe(Type<ComingSoon>& type);
    bool IsLocked() const { return isLocked; }
    /// Answers a tap on what cannot be opened.
    void Shake();

    void OnStart() override;
    void Update() override;

private:
    std::string screen;
    Ref<Object> lock;  ///< shown while it is locked
    bool isLocked = false;
    float time = -1;  ///< since the shaking began; below 0: at rest
};

}  // namespace Corvane::KeldarFootball
