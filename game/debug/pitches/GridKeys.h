#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class RegionsUI;
class Team;

/// Pressing G shows an overlay of how the first team rates the pitch, then one for the second team, and then hides it.
class GridKeys : public Component {
public:
    static void Describe(Type<GridKeys>& type);

    void SwitchOverlay();

    void OnStart() override;
    void Update() override;

private:
    std::vector<Ref<Team>> teams;
    Ref<RegionsUI> overlay;
};

}  // namespace Corvane::KeldarFootball
