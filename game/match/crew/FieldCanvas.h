#pragma once

#include "game/foundation/windows/GameWindow.h"
#include "game/match/crew/DisplayTimer.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// Shows the crests of both teams and the score in large type over the pitch, before each kick-off. The player's team
/// is on the left, as on the pitch.
class FieldCanvas : public GameWindow, public MatchCrew {
public:
    static void Describe(Type<FieldCanvas>& type);

    void SetUp(Game& game) override;
    void OnPlayersPlaced(GameState state) override;
    void OnMatchExited() override { HideAndStopTimer(false); }
    bool IsShowing() override;

    void ShowDefault();
    void HideAlphaOut();

private:
    Routine AlphaOut();
    void HideAndStopTimer(bool wasDismissedByPlayer);

    Ref<Image> leftLogo, rightLogo;
    Ref<Text> leftGoals, rightGoals;
    Ref<Group> group;

    Ref<Game> match;
    DisplayTimer displayTimer{"score"};
    Ref<RunningRoutine> fadeRoutine;
};

}  // namespace Corvane::KeldarFootball
