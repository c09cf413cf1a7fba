#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// The sequence before the first kick-off. Both teams walk on, and the crew may show the line-ups.
class LineUps {
public:
    explicit LineUps(MatchStage& stage) : stage(stage) {}

    /// Places the match plan's trophy beside the pitch, or the ball if the plan has no trophy. Does nothing in practice
    /// matches.
    void PlaceTrophy();
    Routine Show();
    /// True once the crew shows the line-ups. Stays false if the teams walk on without them.
    bool AreShown() const { return areShown; }
    /// Called when the player taps. Returns true if the line-ups are over.
    bool OnTapped();
    /// Removes the trophy and unloads the line-ups.
    void End();

private:
    Routine WalkOn();
    Routine UnloadMatchday();
    Vec3 MirroredPosition(const Object& marker) const;

    MatchStage& stage;
    Ref<Scene> matchDay;
    bool areShown = false;
};

}  // namespace Corvane::KeldarFootball
