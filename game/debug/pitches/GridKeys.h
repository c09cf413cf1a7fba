#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class RegionsUI;
class Team;

/// G shows an overlay of how a team rates the pitch: first for one team, then for the other, then none.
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
