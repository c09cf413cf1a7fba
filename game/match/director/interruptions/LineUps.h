#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// What is seen before the first kick-off: both teams walk on, and the crew may show the line-ups.
class LineUps {
public:
    explicit LineUps(MatchStage& stage) : stage(stage) {}

    /// In a final the trophy stands beside the pitch, otherwise the ball lies there.
    void PlaceTrophy();
    Routine Show();
    /// False if both teams only walk on.
    bool AreShown() const { return areShown; }
    /// Somebody wants to go on. True: that was the last picture.
    bool Tapped();
    /// Takes all away that is there for them only.
    void End();

private:
    Routine WalkOn();
    Routine UnloadMatchday();
    Vec3 PositionOf(const Object& place) const;

    MatchStage& stage;
    Ref<Scene> matchDay;
    bool areShown = false;
};

}  // namespace Corvane::KeldarFootball
