#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A button that opens a screen, and shows the player's progress and the number of new items there. Requires a Button
/// on the same object.
class MainMenuButton : public Component {
public:
    static void Describe(Type<MainMenuButton>& type);

    const std::string& ScreenName() const { return screen; }
    /// Updates the badge and the progress text. Called whenever they may have changed.
    void UpdateBadge();

    void OnStart() override;
    void Update() override;

private:
    void OnClicked();
    Routine UpdateBadgeNextFrame();

    std::string screen;      ///< name of its menu entry
    Color baseColor;         ///< tints the backdrop while the button is pressed, and for the opened screen
    Ref<Object> badge;       ///< shown if there are new items
    Ref<Text> badgeNumber;   ///< may be null, for a badge without a number
    Ref<Text> progressText;  ///< text below the title; may be null
    bool wasPressed = false;
};

}  // namespace Corvane::KeldarFootball
