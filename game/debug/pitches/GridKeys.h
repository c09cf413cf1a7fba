#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class RegionsUI;
class Team;

/// G lays over the grass what the pitch is worth to a team: first one, then the other, then none.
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
