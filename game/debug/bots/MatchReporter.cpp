/*
 * Follows a match without a window, through its events and a check in each frame, and turns both
 * into text lines and counters. A pass or a corner stays open after its event until the next owner
 * of the ball settles it in OnBallOwnerChanged, unless play stops first. Update adds the frame to
 * a phase of the match and runs several timers that look for a standstill, which all end in
 * ReportStuck. The match has to send its final report before the last period ends, because the
 * summary is printed at that point. With isSilent set, the counters still run, but no lines are
 * printed.
 */
#include "game/debug/bots/MatchReporter.h"

#include <numeric>

#include "engine/animation/Animator.h"
#include "engine/app/App.h"
#include "engine/app/ScreenshotQueue.h"
#include "engine/base/Format.h"
#include "game/ai/AiTestPlayer.h"
#include "game/catalogue/PlayerDefinition.h"
#include "game/catalogue/modes/Cups.h"
#include "game/debug/bots/MatchOptions.h"
#include "game/debug/thumbs/RandomInterruptions.h"
#include "game/foundation/app/GameInfo.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<MatchReporter> kMatchReporter;

std::string_view NameOf(TeamSide side) { return side == TeamSide::Home ? "home" : "away"; }
std::string_view NameOf(const Team* team) { return team ? NameOf(team->teamSide) : "none"; }
// The value of the enum is the index, so the names have to stand in its order. A new kind of
// restart needs a name here too, or the lookup would read past the array.
std::string_view NameOf(RestartType restart) {
    static constexpr std::string_view kNames[] = {"kickoff", "throwin", "goalkick", "corner"};
    return kNames[size_t(restart)];
}
std::string_view NameOf(PeriodSummary::Kind kind) {
    static constexpr std::string_view kNames[] = {"half", "full", "extra1", "extra2", "shootout"};
    return kNames[size_t(kind)];
}
std::string ScoreOf(Score goals) { return Format("{0}-{1}", goals.home, goals.away); }

}  // namespace

void MatchReporter::Describe(Type<MatchReporter>& type) {
    type.SetUpdateOrder(UpdateOrder::kGame + 1);
    type.Fields<&MatchReporter::match>();
}

void MatchReporter::OnStart() {
    // Returns before the first subscription, so that a disabled reporter gets no events and counts
    // nothing.
    if (GetWorld().hasWindow) return SetEnabled(false);  // disabled in a window, where a human player may stand still
    loadTime = GetWorld().clock.Time();
    match->PassPlayed.Subscribe<&MatchReporter::OnPass>(this);
    match->ShotTaken.Subscribe<&MatchReporter::OnShot>(this);
    match->ShotReachedGoal.Subscribe<&MatchReporter::OnShotOnTarget>(this);
    match->KickedOff.Subscribe<&MatchReporter::OnKickoff>(this);
    match->PlayStopped.Subscribe<&MatchReporter::OnPlayStopped>(this);
    match->PlayResumed.Subscribe<&MatchReporter::OnPlayResumed>(this);
    match->GoalScored.Subscribe<&MatchReporter::OnGoalScored>(this);
    match->PenaltyTaken.Subscribe<&MatchReporter::OnPenaltyTaken>(this);
    match->PeriodEnded.Subscribe<&MatchReporter::OnPeriodEnded>(this);
    match->MatchFinished.Subscribe<&MatchReporter::OnMatchFinished>(this);
    BallController::Instance()->OwnerChanged.Subscribe<&MatchReporter::OnBallOwnerChanged>(this);
    if (!isSilent) GetWorld().GetService<DefaultRunTime>().seconds = 0;
}

void MatchReporter::OnDisable() {
    // The ball's controller may be gone before this component, so the pointer is tested here.
    if (BallController* ball = BallController::Instance()) {
        ball->OwnerChanged.Unsubscribe<&MatchReporter::OnBallOwnerChanged>(this);
    }
}

void MatchReporter::PrintLine(std::string_view line) const {
    if (!isSilent) Report(line);
}

// Only the seconds are padded: 7 minutes and 5 seconds give 7:05.
std::string MatchReporter::FormatClock() const {
    return Format("{0}:{1:00}", match->Clock().GameMinutes(), match->Clock().GameSeconds());
}

// ---- Play ----

void MatchReporter::OnPass(TeamSide) {
    const BallController& ball = *BallController::Instance();
    // The ball has already left the passer when this event arrives, so he is the previous owner.
    // He is kept for OnBallOwnerChanged, which compares his team with that of the next owner.
    passer = ball.PreviousOwner();
    if (!passer || !match->IsPlaying()) return;
    isPassUnderWay = true;
    ++stats.passes;
    const Team* team = passer->ParentTeam();
    // The receiver is only an estimate for the printed line, based on where the ball is heading.
    // He is printed as 0 if there is none, and has no influence on whether the pass counts as
    // completed.
    const SoccerPlayer* receiver = team->GetClosestPlayer(ball.Target(), passer);
    PrintLine(Format("pass team={0} from={1} to={2} distance={3:0} clock={4} by={5}", NameOf(team),
                     passer->PlayerNumber(), receiver ? receiver->PlayerNumber() : 0,
                     glm::distance(ball.Target(), ball.Position()), FormatClock(),
                     passer->Type() == FieldObjectType::Goalkeeper ? "keeper" : "field"));
}

void MatchReporter::OnShot(TeamSide) {
    const BallOwner* shooter = BallController::Instance()->PreviousOwner();
    // Kicks by goalkeepers and penalties don't count as shots. Penalties get their own line in
    // OnPenaltyTaken.
    if (!shooter || shooter->Type() == FieldObjectType::Goalkeeper || match->IsPenalty()) return;
    // A shot ends the pass. Otherwise, the next touch would count as an arrival or an
    // interception.
    isPassUnderWay = false;
    ++stats.shots;
    const auto* player = dynamic_cast<const SoccerPlayer*>(shooter);
    PrintLine(Format("shot team={0} player={1} x={2:0} z={3:0} clock={4} role={5} at={6:0.00}",
                     NameOf(shooter->ParentTeam()), shooter->PlayerNumber(), shooter->Position().x,
                     shooter->Position().z, FormatClock(), player ? EnumName(player->PositionType()) : "none",
                     GetWorld().clock.Time()));
}

void MatchReporter::OnShotOnTarget(TeamSide defendingSide, bool isSave) {
    const BallMovement& movement = *BallController::Instance()->Movement();
    // Don't count a save if the goalkeeper has only picked up a pass.
    if (match->IsPenalty() || (isSave && !movement.IsShot())) return;
    // A shot that isn't saved counts as on target too, but only a save goes on to its own counter
    // and line.
    ++stats.shotsOnTarget;
    if (!isSave) return;
    ++stats.saves;
    PrintLine(Format("save team={0} clock={1}", NameOf(defendingSide), FormatClock()));
}

// Sorts a change of owner during play into an arrival, an interception, a tackle or none of these.
// A null owner means that the ball was let go, which only records who lost it and when. Once there
// is a new owner, an open pass is settled first, by comparing the teams. The change can only be a
// tackle if no pass was open.
void MatchReporter::OnBallOwnerChanged(BallOwner* owner) {
    if (!match->IsPlaying()) return;
    const double now = GetWorld().clock.Time();
    if (!owner) {
        lastOwner = BallController::Instance()->PreviousOwner();
        ballLossTime = now;
        return;
    }
    const Team* team = owner->ParentTeam();
    const std::string description =
        Format("team={0} player={1} clock={2}", NameOf(team), owner->PlayerNumber(), FormatClock());
    if (team) matchQualityStats.RecordPossession(team->fieldSide);
    // Reading the team also clears it, so that only the first touch after a corner is reported.
    // The flag for the pass below works the same way, and settles each pass once.
    if (const Team* attackers = std::exchange(cornerTeam, nullptr)) {
        PrintLine(Format("corner team={0} first={1} clock={2}", NameOf(attackers), NameOf(team), FormatClock()));
    }
    if (std::exchange(isPassUnderWay, false)) {
        const bool hasArrived = passer && Team::IsSameTeam(passer->ParentTeam(), team);
        ++(hasArrived ? stats.completedPasses : stats.interceptions);
        if (hasArrived) matchQualityStats.RecordCompletedPass(team->fieldSide);
        PrintLine((hasArrived ? "arrival " : "interception ") + description);
    } else if (lastOwner && ballLossTime == now && !Team::IsSameTeam(lastOwner->ParentTeam(), team)) {
        // The ball went to the other team without a pass, and at the same clock time. If it is
        // lost at 12.5 s and has a new owner at 12.5 s, that is a tackle. If an opponent picks it
        // up at 12.6 s, it was a loose ball, and nothing is counted. The times can be compared
        // exactly because both are unchanged readings of one clock.
        ++stats.tackles;
        PrintLine("tackle " + description);
    }
}

// ---- The match ----

void MatchReporter::OnKickoff(Team& team) {
    PrintLine(Format("kickoff team={0} clock={1}", NameOf(&team), FormatClock()));
}

void MatchReporter::OnPlayStopped(RestartType next, Team& team) {
    // The first touch after the restart must not settle a pass or a corner from before it.
    isPassUnderWay = false;
    cornerTeam = nullptr;
    // The match clock is formatted now, so that the line printed on resuming shows when play
    // stopped. The time next to it gives the length of the interruption: a stop at 100 s and a
    // restart at 104.5 s print after=4.50.
    pendingRestart = {next, &team, FormatClock(), GetWorld().clock.Time()};
}

void MatchReporter::OnPlayResumed() {
    matchQualityStats.OnPlayResumed();
    positionStats.OnPlayResumed();
    // Forgets the owner and all standstills from before the interruption. Otherwise, the first
    // touch could pass for a tackle, and the ball or a footballer could be reported for time spent
    // waiting.
    lastOwner = nullptr;
    ballStandstill = {};
    standstills.clear();
    if (!pendingRestart) return;
    cornerTeam = pendingRestart->kind == RestartType::Corner ? pendingRestart->team.Get() : nullptr;
    PrintLine(Format("restart kind={0} team={1} clock={2} after={3:0.00}", NameOf(pendingRestart->kind),
                     NameOf(pendingRestart->team), pendingRestart->clock,
                     GetWorld().clock.Time() - pendingRestart->time));
    pendingRestart.reset();
}

void MatchReporter::OnGoalScored(const GoalReport& goalReport) {
    isPassUnderWay = false;
    const Team& scoring = match->TeamOf(goalReport.scoringSide);
    // The goal report has only the definition of the assister, so his footballer is looked up by
    // ID in the scoring team. A missing scorer or assister is printed as 0.
    const SoccerPlayer* assister =
        goalReport.assisterDefinition ? scoring.GetPlayerByID(goalReport.assisterDefinition->playerId) : nullptr;
    PrintLine(Format("goal team={0} player={1} assist={2} own={3} score={4} clock={5}", NameOf(goalReport.scoringSide),
                     goalReport.scorer ? goalReport.scorer->PlayerNumber() : 0, assister ? assister->PlayerNumber() : 0,
                     goalReport.isOwnGoal ? "yes" : "no", ScoreOf(match->score.goals), FormatClock()));
}

void MatchReporter::OnPenaltyTaken(SoccerPlayer& taker, bool isScored) {
    PrintLine(Format("penalty team={0} player={1} scored={2} score={3}", NameOf(taker.ParentTeam()),
                     taker.PlayerNumber(), isScored ? "yes" : "no", ScoreOf(match->score.goals)));
}

void MatchReporter::OnMatchFinished(const MatchReport& finished) { report = finished; }

void MatchReporter::OnPeriodEnded(const PeriodSummary& summary) {
    PrintLine(
        Format("period end={0} score={1} clock={2}", NameOf(summary.kind), ScoreOf(match->score.goals), FormatClock()));
    // Only the last period leads out of the match. After it, Update stops measuring and tries to
    // quit instead, even if there was no report to print.
    if (summary.nextPhase != PeriodSummary::NextPhase::Leave) return;
    stats.isOver = true;
    if (!isSilent && report) PrintResult(*report, summary);
}

void MatchReporter::PrintResult(const MatchReport& finished, const PeriodSummary& summary) {
    if (IsStandaloneMatch()) RandomInterruptions::PrintCounts();
    for (const TeamSide side : {TeamSide::Home, TeamSide::Away}) {
        // These figures come from the match's own report. They needn't agree with the counters in
        // stats, which leave out penalties and shots by goalkeepers.
        const TeamStatsSummary& teamStats = finished.teamStats[size_t(side)];
        Report(
            Format("team name={0} goals={1} shots={2} target={3} passes={4} arrived={5} possession={6} corners={7} "
                   "throwins={8} saves={9}",
                   NameOf(side), finished.scoreWithoutShootout.GoalsOf(side), teamStats.shots, teamStats.shotsOnTarget,
                   teamStats.passes, teamStats.completedPasses, teamStats.possession, teamStats.corners,
                   teamStats.throwIns, teamStats.saves));
    }
    // The durations are printed by index, so the labels below have to follow the order of the
    // values in Phase.
    const auto& phaseSeconds = stats.phaseSeconds;
    const double total = std::accumulate(phaseSeconds.begin(), phaseSeconds.end(), 0.0);
    Report(Format(
        "time total={0:0.0} play={1:0.0} preview={2:0.0} goals={3:0.0} restarts={4:0.0} breaks={5:0.0} "
        "penalties={6:0.0}",
        total, phaseSeconds[0], phaseSeconds[1], phaseSeconds[2], phaseSeconds[3], phaseSeconds[4], phaseSeconds[5]));
    Report(matchQualityStats.Summary());
    Report(positionStats.Summary());
    // The winner follows from the aggregate score, but the printed score is that of this match. So
    // a match can end 1-0 and still name the away team, if the aggregate is 2-3.
    const Score aggregate = finished.AggregateScore();
    const std::string_view winner = aggregate.IsTied() ? "-" : aggregate.home > aggregate.away ? "home" : "away";
    Report(Format("result score={0} ended={1} won={2} penalties={3} stuck={4}", ScoreOf(finished.scoreWithoutShootout),
                  NameOf(summary.kind), winner, finished.shootoutScore ? ScoreOf(*finished.shootoutScore) : "-",
                  stats.stuckIncidentCount));
}

// ---- Every frame ----

MatchReporter::Phase MatchReporter::CurrentPhase() const {
    const Game& game = *match;
    // The first condition that holds decides, so that a frame counts for exactly one phase. For
    // example, a kick-off counts as Goals while WasGoalJustScored() holds, and as Preview
    // otherwise.
    if (game.isPenaltyShootout) return Phase::Penalties;
    if (game.IsInBreak() || game.IsMatchFinishing()) return Phase::Breaks;
    if (game.Clock().IsPlaying()) return Phase::Play;
    if (game.WasGoalJustScored()) return Phase::Goals;
    const bool isBeforeMatch =
        game.gameState == GameState::MatchPreview || game.gameState == GameState::Kickoff || !game.gameIsRunning;
    return isBeforeMatch ? Phase::Preview : Phase::Restarts;
}

void MatchReporter::Update() {
    if (!match->IsReady()) return;
    if (!std::exchange(hasPrintedTeams, true)) {
        const GameType requestedType = GameInfo::Instance().gameType;
        // Matches with a custom mode have the type GameType::Unknown. Report them as quick matches.
        const GameType type = requestedType == GameType::Unknown ? GameType::QuickMatch : requestedType;
        PrintLine(Format("sides home={0} away={1} human={2} type={3} length={4} after={5:0.00}",
                         match->Config().homeTeamId, match->Config().awayTeamId, NameOf(match->TeamA().teamSide),
                         ModeName(type), match->Config().lengthSetting, GetWorld().clock.Time() - loadTime));
    }
    if (stats.isOver) return QuitAfterMatch();
    stats.phaseSeconds[size_t(CurrentPhase())] += DeltaTime();
    // These two checks also run while play is interrupted. The figures about play and the check
    // for standstills further down would be distorted by interruptions, so they come after the
    // test for play.
    CheckWaitTime();
    CheckPauseState();
    if (!match->IsPlaying()) return;
    matchQualityStats.Update(match->AllPlayers(), DeltaTime());
    positionStats.Update(match->TeamA(), match->TeamB(), DeltaTime());
    CheckOpenPlay();
}

/// Ends the run once the last dialog of the match has closed. Does nothing if the match was started from a menu.
void MatchReporter::QuitAfterMatch() {
    // Runs in each frame after the end, so it can do nothing during a break and simply try again
    // in the next frame.
    if (!isSilent && IsStandaloneMatch() && !match->IsInBreak()) GetWorld().Quit();
}

bool MatchReporter::IsStandaloneMatch() const {
    const auto* trial = GetObject().Get<MatchOptions>();
    return trial && trial->isStandaloneMatch;
}

// Starts with the name of the state and appends each flag that is set. If the match waits for a
// tap while it is paused, the name is followed by +tap+pause. Entries 0 and 3 have no text in the
// table because they hold enum values with names of their own. The table has to follow the order
// in which CheckWaitTime fills the array.
std::string MatchReporter::DescribeWaitState(const WaitState& flags) {
    static constexpr std::string_view kNames[] = {"", "tap", "goal", "", "keeper", "wipe", "break", "pause"};
    std::string text(EnumName(GameState(flags[0])));
    for (size_t i = 1; i < flags.size(); ++i) {
        if (flags[i]) text += Format("+{0}", i == 3 ? EnumName(SetPiece::Kind(flags[i])) : kNames[i]);
    }
    return text;
}

/// Reports the match as stuck if its state hasn't changed for 20 s while play is interrupted.
void MatchReporter::CheckWaitTime() {
    constexpr float kTimeout = 20;
    const Game& game = *match;
    const WaitState now{int(game.gameState),
                        game.IsWaitingForTap(),
                        game.WasGoalJustScored(),
                        game.setPiece.kind,
                        game.IsGoalkeeperHoldingBall(),
                        game.HasTransition(),
                        game.IsInBreak(),
                        game.IsPaused()};
    const bool isSame = now == waitState && !game.Clock().IsPlaying();
    // Any change of the flags starts the count again: if the goalkeeper picks up the ball after 19
    // s, another 20 s have to pass.
    waitingSeconds = isSame ? waitingSeconds + GetWorld().clock.RealDeltaTime() : 0;
    // Has to be stored before the call of ReportStuck, which prints these flags.
    waitState = now;
    if (waitingSeconds < kTimeout) return;
    ReportStuck("match", dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner()));
}

/// Reports the match as stuck if it continues although it is paused, or if it waits for a tap in open play.
void MatchReporter::CheckPauseState() {
    constexpr float kTimeout = 0.5f;
    const Game& game = *match;
    const bool isOpenPlay = game.Clock().IsPlaying() && game.gameState == GameState::Match && !game.setPiece &&
                            !game.IsGoalkeeperHoldingBall() && !game.HasTransition();
    const bool isWrong = game.IsPaused() || (isOpenPlay && game.IsWaitingForTap());
    // A pause adds nothing as long as DeltaTime() is zero, so only a pause in which time goes on
    // reaches the limit. The limit also tolerates flags that disagree briefly: 10 frames of 1/60 s
    // add up to only 0.17 s.
    inconsistentSeconds = isWrong ? inconsistentSeconds + DeltaTime() : 0;
    if (inconsistentSeconds < kTimeout) return;
    // ReportStuck resets the other timers, but not this one.
    inconsistentSeconds = 0;
    ReportStuck(game.IsPaused() ? "pause" : "tap", nullptr);
}

void MatchReporter::CheckOpenPlay() {
    constexpr float kBallMovement = 1, kBallTimeout = 6;
    const auto players = match->AllPlayers();
    const Vec3 ball = BallController::Instance()->Position();
    ballStandstill.seconds += DeltaTime();
    // Measures from where the count began, not from the previous frame, so that a slow ball can
    // still count as moving. At 0.3 per second, it is 1.2 away after 4 s, and the count starts
    // again there. At 0.1 per second, it gets only 0.6 away in 6 s, and is reported.
    if (glm::distance(ball, ballStandstill.position) > kBallMovement) ballStandstill = {.position = ball};
    if (ballStandstill.seconds > kBallTimeout) {
        return ReportStuck("ball", dynamic_cast<SoccerPlayer*>(BallController::Instance()->Owner()));
    }
    // A new entry has its position at the origin. The first check moves it to the footballer,
    // unless he is within 0.5 of it.
    standstills.resize(players.size());
    // CheckFootballer may call ReportStuck, which clears the list. The loop has to end then, or
    // the next index would be out of range.
    for (size_t i = 0; i < players.size() && !standstills.empty(); ++i) CheckFootballer(*players[i], i);
}

void MatchReporter::CheckFootballer(SoccerPlayer& player, size_t index) {
    constexpr float kMovement = 0.5f, kTimeout = 4;
    Standstill& rest = standstills[index];
    // Being locked is timed separately, and goes on counting even if the footballer moves.
    rest.lockedSeconds = player.IsLocked() ? rest.lockedSeconds + DeltaTime() : 0;
    const auto* aiPlayer = player.As<AI::v2::AiTestPlayer>();
    // Footballers may stand still while they wait for a high ball to come down.
    const bool waitsBelowBall = BallController::Instance()->Movement()->InAir();
    // Standing still only matters for a footballer whom the AI has ordered to run. For others, the
    // count stays at 0.
    const bool isOrdered = aiPlayer && aiPlayer->IsOrderedToRun() && !player.IsPlayerControlled() && !waitsBelowBall;
    rest.seconds = isOrdered ? rest.seconds + DeltaTime() : 0;
    if (glm::distance(player.Position(), rest.position) > kMovement) {
        rest.position = player.Position();
        rest.seconds = 0;
    }
    // At most one of the two reports may be made, because rest refers to an entry of the list that
    // ReportStuck clears.
    if (rest.lockedSeconds > kTimeout) {
        ReportStuck("locked", &player);
    } else if (rest.seconds > kTimeout) {
        ReportStuck("runner", &player);
    }
}

void MatchReporter::ReportStuck(std::string_view what, const SoccerPlayer* player) {
    static constexpr std::string_view kOrders[] = {"idle", "move", "pass", "shoot", "tackle"};
    ++stats.stuckIncidentCount;
    GetWorld().GetService<ScreenshotQueue>().Request("stuck");
    // Starts the timers again, so that the same incident isn't reported in the next frame too. The
    // flags in waitState stay, as they are printed below.
    waitingSeconds = 0;
    ballStandstill = {};
    standstills.clear();
    const Animator* animator = player ? player->GetObject().Get<Animator>() : nullptr;
    const Vec3 position = BallController::Instance()->Position();
    // Without a footballer, the line shows none:0 as the owner, an empty state and the order none.
    PrintLine(Format("stuck what={0} owner={1}:{2} state=\"{3}\" order={4} ball={5:0},{6:0} flags={7}", what,
                     NameOf(player ? player->ParentTeam() : nullptr), player ? player->PlayerNumber() : 0,
                     animator ? animator->FindStateName(animator->CurrentState().name) : "",
                     player ? kOrders[size_t(player->State())] : "none", position.x, position.z,
                     DescribeWaitState(waitState)));
    // A kick-off would cut penalties or a break short, so these are left as they are. If nothing
    // changes, the timers run out again and cause another report.
    if (!match->IsPenalty() && !match->IsInBreak()) match->RestartWithKickOff(match->TeamA());
}

}  // namespace Corvane::KeldarFootball
