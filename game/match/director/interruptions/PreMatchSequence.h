#pragma once

#include "game/match/director/MatchStage.h"

namespace Corvane::KeldarFootball {

/// Runs the sequence before the first kick-off, in which both teams walk onto the pitch and the line-ups may be shown.
class PreMatchSequence {
public:
    explicit PreMatchSequence(MatchStage& stage) : stage(stage) {}

    /// Places the competition's trophy beside the pitch, or the ball if there is no trophy. Does nothing in practice
    /// matches.
    void PlaceTrophy();
    Routine Begin();
    /// Whether the line-ups are shown. Otherwise, the teams only walk onto the pitch.
    bool AreLineUpsShown() const { return areLineUpsShown; }
    /// Called when the player taps. Returns whether the tap ends the line-ups.
    bool OnTapped();
    /// Removes the trophy and unloads the line-ups.
    void End();

private:
    Routine SendTeamsOntoPitch();
    Routine UnloadMatchday();
    Vec3 MirroredPosition(const Object& marker) const;

    MatchStage& stage;
    Ref<Scene> matchDayScene;
    bool areLineUpsShown = false;
};

}  // namespace Corvane::KeldarFootball
