#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// The time before the first kick-off: both teams walk on, and the crew may show the line-ups.
class LineUps {
public:
    explicit LineUps(MatchStage& stage) : stage(stage) {}

    /// Places the trophy beside the pitch in a final, otherwise the ball.
    void PlaceTrophy();
    Routine Show();
    /// False if the teams only walk on.
    bool AreShown() const { return areShown; }
    /// Called when the player taps. True if nothing is left to show.
    bool Tapped();
    /// Removes everything that was there for the line-ups.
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
