#include "game/match/director/interruptions/PeriodEnd.h"

#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/PenaltyArrow.h"

namespace Corvane::KeldarFootball {

Team* PeriodEnd::Winner() const {
    const Goals goals = stage.isPenaltyShootout ? stage.score.goals : stage.score.Aggregate();
    if (goals.IsLevel()) return nullptr;
    return &stage.TeamOf(goals.home > goals.away ? TeamSide::Home : TeamSide::Away);
}

TieBreak PeriodEnd::Decide() const {
    const bool mayEnd = stage.Clock().IsFullTime() || stage.Clock().IsSecondOverTimeEnd();
    return mayEnd && !stage.isPenaltyShootout ? stage.mode->DecideTieBreak(stage.score) : TieBreak::None;
}

MatchBreak PeriodEnd::Describe() const {
    using Kind = MatchBreak::Kind;
    const TieBreak tie = Decide();
    MatchBreak shown{.kind = stage.isPenaltyShootout              ? Kind::Shootout
                             : stage.Clock().IsHalfTime()         ? Kind::HalfTime
                             : stage.Clock().IsFirstOverTimeEnd() ? Kind::OverTime1
                             : stage.score.hasExtraTimeStarted    ? Kind::OverTime2
                                                                  : Kind::FullTime,
                     .score = stage.score.goals,
                     .earlier = stage.score.earlier};
    const bool goesOn = shown.kind == Kind::HalfTime || shown.kind == Kind::OverTime1 || tie == TieBreak::ExtraTime;
    shown.next = goesOn                       ? MatchBreak::Next::Period
                 : tie == TieBreak::Penalties ? MatchBreak::Next::Shootout
                                              : MatchBreak::Next::Leave;
    if (stage.isPenaltyShootout && !stage.IsPratciseShootout()) {
        shown.earlier = *stage.score.earlier + stage.score.firstLeg.value_or(Goals());
        shown.score = *shown.earlier;
        ++shown.score.Of(stage.score.goals.home > stage.score.goals.away ? TeamSide::Home : TeamSide::Away);
    } else if (stage.score.firstLeg) {
        shown.earlier = stage.score.Aggregate();
    }
    return shown;
}

Routine PeriodEnd::Show(const MatchBreak& shown, const MatchReport* result, bool isFilmed) {
    constexpr float kUntilWindow = 2;
    co_await Seconds(kUntilWindow);
    stage.lastAttack.Reset();
    for (const Team* team : stage.Teams()) team->Brankar()->StopAll();
    stage.ToggleGameUi(false);
    stage.penaltyArrow->Hide();
    if (result) {
        for (Team* team : stage.Teams()) team->StopAllPlayers();
        stage.Finished.Raise(*result);
    }
    stage.PeriodEnded.Raise(shown);
    MoveClockOn(shown);
    stage.phase = MatchStage::Phase::Break;
    const bool isShown = MatchCrew::Any([&](MatchCrew& crew) { return crew.Break(shown); });
    if (!isShown) stage.StartRoutine(EndBreakLater());
    stage.isPenaltyShootout = false;
    if (!isFilmed) stage.Film(Core::CameraModeFulltime);
    co_await Until{[this] { return stage.phase != MatchStage::Phase::Break; }};
}

void PeriodEnd::MoveClockOn(const MatchBreak& shown) {
    if (shown.next != MatchBreak::Next::Period) return;
    switch (shown.kind) {
        case MatchBreak::Kind::HalfTime:
            return stage.Clock().SetHalfTime();
        case MatchBreak::Kind::OverTime1:
            return stage.Clock().SetFirstOverTimeEnd();
        default:
            stage.score.earlier = stage.score.goals;
            stage.score.hasExtraTimeStarted = true;
            stage.Clock().SetFullTime();
    }
}

Routine PeriodEnd::EndBreakLater() {
    constexpr float kPause = 2;
    co_await RealSeconds(kPause);
    EndBreak();
}

void PeriodEnd::EndBreak() {
    if (stage.phase != MatchStage::Phase::Break) return;
    stage.phase = MatchStage::Phase::Play;
    stage.StepInterruption();
}

}  // namespace Corvane::KeldarFootball
