#include "game/match/crew/FieldCanvas.h"

#include "engine/base/Format.h"
#include "game/match/director/Game.h"
#include "game/modes/TeamDisplay.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<FieldCanvas> kFieldCanvas;
}

void FieldCanvas::Describe(Type<FieldCanvas>& type) {
    type.Base<GameWindow>();
    type.Fields<&FieldCanvas::leftLogo, &FieldCanvas::rightLogo, &FieldCanvas::leftGoals, &FieldCanvas::rightGoals,
                &FieldCanvas::group>();
}

void FieldCanvas::SetUp(Game& game) {
    match = &game;
    game.PlayResumed.Subscribe<&FieldCanvas::HideAlphaOut>(this);
}

void FieldCanvas::OnPlayersPlaced(GameState state) {
    if (state == GameState::Kickoff) ShowDefault();
}

bool FieldCanvas::IsShowing() {
    constexpr double kReadingTime = 1.5;
    return !displayTimer.IsMinDisplayTimeOver(GetWorld(), kReadingTime);
}

void FieldCanvas::ShowDefault() {
    StopRoutine(fadeRoutine);
    const Team &leftTeam = match->TeamA(), &rightTeam = match->TeamB();
    leftLogo->SetSprite(TeamDisplay::BadgeOf(*leftTeam.teamDefinition));
    rightLogo->SetSprite(TeamDisplay::BadgeOf(*rightTeam.teamDefinition));
    leftGoals->SetContent(std::to_string(match->score.goals.GoalsOf(leftTeam.teamSide)));
    rightGoals->SetContent(std::to_string(match->score.goals.GoalsOf(rightTeam.teamSide)));
    group->alpha = 1;
    Show();
    displayTimer.Begin(GetWorld());
}

void FieldCanvas::HideAlphaOut() {
    if (!displayTimer.IsRunning() || fadeRoutine) return;
    fadeRoutine = StartRoutine(AlphaOut());
}

/// Fades out the score in game time, so that the fade stops while the match is paused.
Routine FieldCanvas::AlphaOut() {
    constexpr float kSpeed = 2;
    const bool wasDismissedByPlayer = DisplayTimer::WasInputPressedThisFrame(GetWorld());
    for (float progress = 1; progress > 0;) {
        co_await NextFrame();
        progress -= kSpeed * DeltaTime();
        group->alpha = Clamp01(progress);
    }
    HideAndStopTimer(wasDismissedByPlayer);
}

void FieldCanvas::HideAndStopTimer(bool wasDismissedByPlayer) {
    Hide();
    const Score goals = match ? match->score.goals : Score();
    displayTimer.End(GetWorld(), wasDismissedByPlayer, Format("home={0} away={1}", goals.home, goals.away));
}

}  // namespace Corvane::KeldarFootball
