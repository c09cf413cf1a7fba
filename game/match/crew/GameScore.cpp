#include "game/match/crew/GameScore.h"

#include "engine/base/Format.h"
#include "game/match/director/Game.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GameScore> kGameScore;
constexpr float kThrowerAlpha = 0.25f;
constexpr std::string_view kPrevScoreValueFormat = "({0}-{1})";
}  // namespace

void GameScore::Describe(Type<GameScore>& type) {
    type.Field("play", &GameScore::matchCanvas);
    type.Field("shootout", &GameScore::penaltyCanvas);
    type.Field("group", &GameScore::canvasGroup);
    type.Field("home", &GameScore::homeTeam);
    type.Field("away", &GameScore::awayTeam);
    type.Fields<&GameScore::homeStripe, &GameScore::awayStripe>();
    type.Field("homeGoals", &GameScore::scoreValue);
    type.Field("awayGoals", &GameScore::scoreValueHostia);
    type.Field("aggregate", &GameScore::prevMatchScore);
    type.Field("aggregateGoals", &GameScore::prevMatchScoreValue);
    type.Field("homeAttempts", &GameScore::homePenaltyAttempts);
    type.Field("awayAttempts", &GameScore::awayPenaltyAttempts);
}

// ---- Content ----

/// Shows the badges, names and colours of both teams, and gives both halves of the score the same width.
void GameScore::SetTeams(const TeamDefinition& home, const TeamDefinition& away) {
    const auto setUpHalf = [](UI::Team& badge, Graphic& stripe, const TeamDefinition& team, TeamSide side) {
        badge.SetLogo(TeamDisplay::BadgeOf(team));
        badge.SetName(TeamDisplay::AbbreviationOf(team));
        stripe.color = TeamDisplay::KitColorOf(team, side);
    };
    setUpHalf(*homeTeam, *homeStripe, home, TeamSide::Home);
    setUpHalf(*awayTeam, *awayStripe, away, TeamSide::Away);
    const float width = std::max(homeTeam->CalculateWidth(), awayTeam->CalculateWidth());
    homeTeam->SetBgSize(width);
    awayTeam->SetBgSize(width);
}

void GameScore::Show(const MatchScore& score, bool isShootout) {
    matchCanvas->SetEnabled(!isShootout);
    penaltyCanvas->SetEnabled(isShootout);
    scoreValue->SetContent(std::to_string(score.goals.home));
    scoreValueHostia->SetContent(std::to_string(score.goals.away));
    prevMatchScore->SetActive(score.firstLegScore.has_value());
    const Score aggregate = score.Aggregate();
    prevMatchScoreValue->SetContent(Format(kPrevScoreValueFormat, aggregate.home, aggregate.away));
    homePenaltyAttempts->Show(score.shootoutKicks[size_t(TeamSide::Home)]);
    awayPenaltyAttempts->Show(score.shootoutKicks[size_t(TeamSide::Away)]);
}

// ---- Opacity ----

void GameScore::SetAlpha(float alpha, bool instant) {
    targetAlpha = alpha;
    if (instant || !matchCanvas->IsEnabled()) canvasGroup->alpha = alpha;
}

void GameScore::Update() {
    constexpr float kSpeed = 3;
    const float target = std::min(targetAlpha, isFadedForThrowIn ? kThrowerAlpha : 1);
    canvasGroup->alpha += (target - canvasGroup->alpha) * Clamp01(kSpeed * DeltaTime());
}

// ---- MatchCrew ----

void GameScore::SetUp(Game& game) {
    match = &game;
    game.PlayResumed.Subscribe(this, [this] { isFadedForThrowIn = false; });
    SetTeams(*game.HomeTeam().teamDefinition, *game.AwayTeam().teamDefinition);
    OnScoreChanged();
}

/// Fades the score without an animation if it would cover the opponent taking a throw-in. The screen transition hides
/// the sudden change.
void GameScore::OnPlayersPlaced(GameState state) {
    const SetPiece& piece = match->setPiece;
    isFadedForThrowIn = state == GameState::ThrowIn && !piece.isForHumanTeam && piece.taker->Position().z > 0;
    if (isFadedForThrowIn) canvasGroup->alpha = std::min(canvasGroup->alpha, kThrowerAlpha);
}

void GameScore::OnScoreChanged() {
    if (match) Show(match->score, match->isPenaltyShootout);
}

}  // namespace Corvane::KeldarFootball
