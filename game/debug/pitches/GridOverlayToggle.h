#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class RegionsUI;
class Team;

/// Toggles an overlay that shows how a team rates each cell of the pitch. Pressing G cycles between the first team, the
/// second team and no overlay.
class GridOverlayToggle : public Component {
public:
    static void Describe(Type<GridOverlayToggle>& type);

    void SwitchOverlay();

    void OnStart() override;
    void Update() override;

private:
    std::vector<Ref<Team>> teams;
    Ref<RegionsUI> overlay;
};

}  // namespace Corvane::KeldarFootball
