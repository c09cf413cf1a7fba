#pragma once

#include "game/foundation/windows/GameWindow.h"
#include "game/match/crew/TeamBadge.h"
#include "game/modes/MatchMode.h"

namespace Corvane::KeldarFootball {

/// A pause window with both teams, the score and a sound switch.
class PauseWindow : public GameWindow {
public:
    static void Describe(Type<PauseWindow>& type);

    void SetTeams(const TeamDefinition& home, const TeamDefinition& away);
    void SetScore(Score goals);
    void Setup() { UpdateSoundsLabel(); }
    void ToggleSounds();

private:
    void UpdateSoundsLabel();
    Ref<UI::Team> homeTeam, awayTeam;
    Ref<Text> scoreValue, soundsValue;
};

}  // namespace Corvane::KeldarFootball
