#pragma once

#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

/// A team's kicks in a shoot-out, with a mark for each.
class PenaltyAttempts : public GameWindow {
public:
    static void Describe(Type<PenaltyAttempts>& type);
    void OnStart() override;
    /// `attempts` holds, for each kick, whether it was scored. Kicks beyond the last mark are ignored.
    void Show(const std::vector<bool>& attempts);
    using GameWindow::Show;

private:
    std::vector<Ref<Image>> attemptIcons;
    Color clearedColor{0, 0, 0, 0.4f};
    Asset<Picture> successSprite, failSprite;
};

}  // namespace Corvane::KeldarFootball
