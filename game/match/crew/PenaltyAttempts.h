#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// Shows a team's kicks in a shoot-out, with one icon per kick.
class PenaltyAttempts : public GameWindow {
public:
    static void Describe(Type<PenaltyAttempts>& type);
    void OnStart() override;
    /// Shows an icon for each kick. `attempts` contains true for each goal and false for each miss. Kicks beyond the
    /// last icon are ignored.
    void Show(const std::vector<bool>& attempts);
    using GameWindow::Show;

private:
    std::vector<Ref<Image>> attemptIcons;
    Color clearedColor{0, 0, 0, 0.4f};
    Asset<Picture> successSprite, failSprite;
};

}  // namespace Corvane::KeldarFootball
