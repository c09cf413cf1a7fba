#pragma once

#include "game/match/crew/PenaltyAttempts.h"
#include "game/match/crew/TeamBadge.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// The score in the top bar, with the badges of both teams. Below it are the aggregate score, or the kicks of a
/// shoot-out. All numbers come from Game::score.
class GameScore : public Component, public MatchCrew {
public:
    static void Describe(Type<GameScore>& type);

    void SetTeams(const TeamDefinition& home, const TeamDefinition& away);
    void Show(const MatchScore& score, bool isShootout);
    void SetAlpha(float alpha, bool instant);

    void SetUp(Game& game) override;
    /// Fades the score while the opponents take a throw-in on the far side, because it would hide the thrower's head
    /// and the ball.
    void OnPlayersPlaced(GameState state) override;
    void OnScoreChanged() override;
    void Update() override;

private:
    Ref<Canvas> matchCanvas, penaltyCanvas;  ///< shown in open play and in a shoot-out, respectively
    Ref<Group> canvasGroup;
    Ref<UI::Team> homeTeam, awayTeam;
    Ref<Graphic> homeStripe, awayStripe;
    Ref<Text> scoreValue, scoreValueHostia;
    Ref<Object> prevMatchScore;
    Ref<Text> prevMatchScoreValue;
    Ref<PenaltyAttempts> homePenaltyAttempts, awayPenaltyAttempts;

    Ref<Game> match;
    float targetAlpha = 1;
    bool isFadedForThrowIn = false;
};

}  // namespace Corvane::KeldarFootball
