#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// Shows a team's kicks in a shoot-out, with one icon per kick.
class PenaltyAttempts : public GameWindow {
public:
    static void Describe(Type<PenaltyAttempts>& type);
    void OnStart() override;
    /// Shows one icon per kick. `attempts` has one entry per kick, which is true if the kick was scored. Kicks beyond
    /// the last icon are ignored.
    void Show(const std::vector<bool>& attempts);
    using GameWindow::Show;

private:
    std::vector<Ref<Image>> attemptIcons;
    Color clearedColor{0, 0, 0, 0.4f};
    Asset<Picture> successSprite, failSprite;
};

}  // namespace Corvane::KeldarFootball
