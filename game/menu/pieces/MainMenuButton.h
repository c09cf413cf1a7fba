#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A button that opens a screen, and shows the player's progress and the number of new items there. Sits on an object
/// with a Button; "menu/pieces/button" has all parts.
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

    std::string screen;     ///< name of its menu entry
    Color baseColor;        ///< tints the backdrop while it is pressed, and for its screen
    Ref<Object> badge;      ///< shown if there are new items
    Ref<Text> badgeNumber;  ///< may be null, for a badge without a number
    Ref<Text> note;         ///< below the title; may be null
    bool wasPressed = false;
};

}  // namespace Corvane::KeldarFootball
