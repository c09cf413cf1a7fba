/*
 * Turns the state at the final whistle into a summary, shows it and moves the match on.
 * SummarizePeriod and Winner read the clock, the score and `isPenaltyShootout`, so they must run
 * before Show, which changes all of these. Show sets the phase to Break and waits until EndBreak
 * sets it back to Play, either when the window closes or after a delay if no window was shown.
 */
#include "game/match/director/interruptions/PeriodEnd.h"

#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/marks/PenaltyArrow.h"

namespace Corvane::KeldarFootball {

// During a shoot-out, `score.goals` counts only the converted penalties, so it alone decides.
Team* PeriodEnd::Winner() const {
    const Score goals = stage.isPenaltyShootout ? stage.score.goals : stage.score.Aggregate();
    if (goals.IsTied()) return nullptr;
    return &stage.TeamOf(goals.home > goals.away ? TeamSide::Home : TeamSide::Away);
}

// The match mode is asked only when the match could end here. At half-time, or after a shoot-out,
// the answer is None.
TieBreak PeriodEnd::DecideTieBreak() const {
    const bool mayEnd = stage.Clock().IsFullTime() || stage.Clock().IsSecondOverTimeEnd();
    return mayEnd && !stage.isPenaltyShootout ? stage.matchMode->DecideTieBreak(stage.score) : TieBreak::None;
}

PeriodSummary PeriodEnd::SummarizePeriod() const {
    using Kind = PeriodSummary::Kind;
    const TieBreak tieBreak = DecideTieBreak();
    PeriodSummary summary{.kind = stage.isPenaltyShootout              ? Kind::Shootout
                                  : stage.Clock().IsHalfTime()         ? Kind::HalfTime
                                  : stage.Clock().IsFirstOverTimeEnd() ? Kind::OverTime1
                                  : stage.score.hasExtraTimeStarted    ? Kind::OverTime2
                                                                       : Kind::FullTime,
                          .score = stage.score.goals,
                          .secondaryScore = stage.score.scoreBeforeTieBreak};
    const bool continues =
        summary.kind == Kind::HalfTime || summary.kind == Kind::OverTime1 || tieBreak == TieBreak::ExtraTime;
    summary.nextPhase = continues                         ? PeriodSummary::NextPhase::Period
                        : tieBreak == TieBreak::Penalties ? PeriodSummary::NextPhase::Shootout
                                                          : PeriodSummary::NextPhase::Leave;
    // The winner of the shoot-out gets one extra goal in the displayed score. For example, 1-1
    // without a first leg and 4-3 on penalties for the home team give a score of 2-1, a secondary
    // score of 1-1 and a shoot-out score of 4-3. Shootout::Begin has stored `scoreBeforeTieBreak`,
    // except in practice, which this branch excludes.
    if (stage.isPenaltyShootout && !stage.IsPratciseShootout()) {
        summary.secondaryScore = *stage.score.scoreBeforeTieBreak + stage.score.firstLegScore.value_or(Score());
        summary.score = *summary.secondaryScore;
        summary.shootoutScore = stage.score.goals;
        ++summary.score.GoalsOf(stage.score.goals.home > stage.score.goals.away ? TeamSide::Home : TeamSide::Away);
    } else if (stage.score.firstLegScore) {
        summary.secondaryScore = stage.score.Aggregate();
    }
    return summary;
}

Routine PeriodEnd::Show(const PeriodSummary& summary, const MatchReport* result, bool hasCloseUp) {
    constexpr float kWindowDelay = 2, kFadeInTime = 0.2f;
    co_await Seconds(kWindowDelay);
    stage.lastAttack.Reset();
    for (const Team* team : stage.Teams()) team->Brankar()->StopAll();
    stage.ToggleGameUi(false);
    stage.penaltyArrow->Hide();
    if (result) {
        for (Team* team : stage.Teams()) team->StopAllPlayers();
        stage.MatchFinished.Raise(*result);
    }
    stage.PeriodEnded.Raise(summary);
    AdvanceClock(summary);
    // Must precede the window, because EndBreak does nothing in other phases.
    stage.phase = MatchStage::Phase::Break;
    const bool isShown = MatchCrew::Any([&](MatchCrew& crew) { return crew.ShowBreakWindow(summary); });
    if (!isShown) stage.StartRoutine(EndBreakAfterDelay());
    stage.isPenaltyShootout = false;
    if (!hasCloseUp) {
        // Wait until the window has faded in, because it hides the cut.
        co_await RealSeconds(kFadeInTime);
        stage.SwitchToFollowCamera(Core::CameraModeFulltime);
    }
    co_await Until{[this] { return stage.phase != MatchStage::Phase::Break; }};
}

// Changes the clock only if another period follows. The default case is a tie that leads to extra
// time. It keeps the current score and sets `hasExtraTimeStarted`, by which SummarizePeriod later
// tells OverTime2 from FullTime.
void PeriodEnd::AdvanceClock(const PeriodSummary& summary) {
    if (summary.nextPhase != PeriodSummary::NextPhase::Period) return;
    switch (summary.kind) {
        case PeriodSummary::Kind::HalfTime:
            return stage.Clock().SetHalfTime();
        case PeriodSummary::Kind::OverTime1:
            return stage.Clock().SetFirstOverTimeEnd();
        default:
            stage.score.scoreBeforeTieBreak = stage.score.goals;
            stage.score.hasExtraTimeStarted = true;
            stage.Clock().SetFullTime();
    }
}

Routine PeriodEnd::EndBreakAfterDelay() {
    constexpr float kDelay = 2;
    co_await RealSeconds(kDelay);
    EndBreak();
}

void PeriodEnd::EndBreak() {
    // A second call finds the phase Play and has no effect, so the delayed call and a closing
    // window can't both advance the match.
    if (stage.phase != MatchStage::Phase::Break) return;
    stage.phase = MatchStage::Phase::Play;
    stage.UpdateInterruption();
}

}  // namespace Corvane::KeldarFootball
