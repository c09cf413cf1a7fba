#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The button of a screen: opens it, and shows how far the player is and how many new things wait there. It sits beside
/// a Button; "menu/pieces/button" has all parts.
class MainMenuButton : public Component {
public:
    static void Describe(Type<MainMenuButton>& type);

    const std::string& Screen() const { return screen; }
    /// Called by its window in UpdateNews.
    void UpdateNews();

    void OnStart() override;
    void Update() override;

private:
    void Clicked();
    Routine ShowNews();

    std::string screen;     ///< name of its entry
    Color baseColor;        ///< the backdrop takes it on, for the button and the screen that it opens
    Ref<Object> badge;      ///< shown while something waits
    Ref<Text> badgeNumber;  ///< may be none: then the badge only says that there is something
    Ref<Text> note;         ///< below the title; may be none
    bool wasPressed = false;
};

}  // namespace Corvane::KeldarFootball
