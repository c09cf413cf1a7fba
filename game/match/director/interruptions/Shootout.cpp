/*
 * Runs penalties in turn until one team can't be caught. For each kick, RunPenalty places
 * everyone, lets the taker shoot, waits for `result` and records it. `result` is the link between
 * the routines: PlacePlayersForPenalty clears it, and SetResult stores the first outcome reported,
 * including misses found by DetectMissedPenalty or OnBallStopped. `stage.score.goals` counts
 * converted penalties here, after Begin has saved the match score. Practice shoot-outs replace the
 * screen transitions with a tutorial, in which the gesture hint and the goalkeeper's lesson depend
 * on the round and score.
 */
#include "game/match/director/interruptions/Shootout.h"

#include "engine/base/Format.h"
#include "game/control/keeper/GoalKeeperController.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/control/touch/SetPieceAiming.h"
#include "game/foundation/sound/Audio.h"
#include "game/foundation/texts/Loc.h"
#include "game/foundation/widgets/InputDelay.h"
#include "game/foundation/windows/PratciseBubble.h"
#include "game/match/director/ScorerStats.h"
#include "game/modes/ProgressEvents.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/contracts/IBrankarController.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/goal/Branka.h"
#include "game/pitch/marks/PenaltyArrow.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

// Expects the home team to kick first in each round. After five rounds, a lead decides only once
// both teams have kicked.
bool IsShootoutDecided(Score goals, int round, bool bothHaveKicked) {
    constexpr int kRounds = 5;
    const int lead = std::abs(goals.home - goals.away);
    if (!bothHaveKicked) {
        if (round > kRounds || lead == 0) return false;
        // The number of kicks that the away team has left, including its kick in this round.
        const int kicksLeft = kRounds + 1 - round;
        // If the home team leads, the away team can still draw level with `kicksLeft` goals, so
        // the lead must be larger: 3-0 in round 4 is decided, as 3 > 2. If the away team leads,
        // the home team has already kicked and has one kick fewer, so an equal lead is enough: 1-3
        // in round 4 is decided, as the home team has one kick left.
        return goals.home > goals.away ? lead > kicksLeft : lead >= kicksLeft;
    }
    // With 3-0 after three rounds, 3 > 2 ends it. With 2-0, the other team can still catch up.
    return round >= kRounds ? lead > 0 : lead > kRounds - round;
}

Routine Shootout::Run() {
    constexpr int kShownPairs = 5;  // pairs of kicks displayed at a time
    Begin();
    Team* kickingTeam = &stage.HomeTeam();
    FieldSide side = kickingTeam == &stage.TeamA() ? FieldSide::Right : FieldSide::Left;
    for (round = 1;;) {
        co_await RunPenalty(*kickingTeam, side);
        const bool bothHaveKicked = kickingTeam == &stage.AwayTeam();
        if (IsShootoutDecided(stage.score.goals, round, bothHaveKicked)) break;
        // `round` advances only when both teams have kicked. The test uses the old value, so the
        // lists are emptied after rounds 5, 10 and so on, while the goals keep counting.
        if (bothHaveKicked && round++ % kShownPairs == 0) {
            for (auto& attempts : stage.score.shootoutKicks) attempts.clear();
            MatchCrew::ForEach([](MatchCrew& crew) { crew.OnScoreChanged(); });
        }
        kickingTeam = stage.OtherTeam(kickingTeam);
        // Team and side change together, so each team shoots at the same goal throughout.
        side = Opposite(side);
    }
    Finish();
}

void Shootout::Begin() {
    stage.isPenaltyShootout = true;
    for (Team* team : stage.Teams()) team->ResetPenaltyShooters();
    // Must precede the reset of the goals. PeriodEnd needs this score to build the final result.
    if (!stage.IsPratciseShootout()) stage.score.scoreBeforeTieBreak = stage.score.goals;
    stage.score.goals = {};
    stage.Clock().Show(false);
    stage.Controls().LockJoystick(true);
    MatchCrew::ForEach([](MatchCrew& crew) { crew.OnScoreChanged(); });
}

// At least one penalty has been taken, so `setPiece.taker` is the last taker. PrepareNextTaker
// won't run again to reset his shot power.
void Shootout::Finish() {
    stage.setPiece.taker->ResetShotPowerLerp();
    const Score goals = stage.score.goals;
    const bool isWon = goals.GoalsOf(stage.TeamA().teamSide) > goals.GoalsOf(stage.TeamB().teamSide);
    if (stage.matchMode->gameType != GameType::Pratcise) {
        ProgressEvents::UpdateAchiev(isWon ? Core::AchievementGeneralPenaltyWinId
                                           : Core::AchievementGeneralPenaltyLossId);
    }
    stage.GiveRefereeSignal({.isLongWhistle = true});
    stage.Controls().Hide();
    stage.TurnOffControlledPlayer();
}

// ---- One penalty ----

/// Runs one penalty until its result has been shown. A screen transition precedes each penalty, except in practice.
Routine Shootout::RunPenalty(Team& team, FieldSide side) {
    constexpr float kReactionTime = 1.5f;
    if (!stage.IsPratciseShootout()) {
        // Before the first penalty, the transition has already started while the result window closed.
        if (!stage.HasTransition()) stage.BeginTransition(0);
        co_await stage.UntilTransitionReaches(TransitionStage::Covered);
    }
    // The next taker is prepared before `setPiece` is overwritten, because PrepareNextTaker finds
    // the previous taker there.
    PlacePlayersForPenalty(PrepareNextTaker(team), side);
    SoccerPlayer& taker = *stage.setPiece.taker;
    if (stage.IsPratciseShootout()) {
        co_await ShowTutorial();
    } else {
        co_await stage.UntilTransitionReaches(TransitionStage::Ended);
    }
    co_await stage.AllowSetPiece();
    // Runs beside this routine and needs `result` to be None, which the placement has ensured.
    // Otherwise it would end at once.
    stage.RunDuringInterruption(DetectMissedPenalty());
    if (!stage.setPiece.isForHumanTeam) {
        co_await Seconds(Core::AIPenaltyTimeout);
        taker.ShootBall();
    }
    co_await Until{[this] { return result != PenaltyResult::None; }};
    RecordPenalty(taker);
    stage.Controls().Hide();
    if (result == PenaltyResult::Scored) {
        co_await ShowGoalCelebration(taker);
        co_return;
    }
    taker.Controller()->Cry(true);
    co_await Seconds(kReactionTime);  // so that the player sees where the ball went
    // A goalkeeper who holds the ball finishes his movement before the next penalty moves him.
    co_await Until{[] { return IsGoalkeeperReady(); }};
}

// The first result counts. A miss reported after a goal is ignored, as is any result outside a
// shoot-out. A miss becomes a save if the ball was punched.
void Shootout::SetResult(PenaltyResult newResult) {
    if (!stage.isPenaltyShootout || result != PenaltyResult::None) return;
    const bool wasPunched = newResult == PenaltyResult::Missed && BallController::Instance()->WasPunch();
    result = wasPunched ? PenaltyResult::Saved : newResult;
    stage.UpdateInterruption();
}

SoccerPlayer& Shootout::PrepareNextTaker(Team& team) {
    constexpr float kPower = 0.75f;
    // Before the first penalty, there is no previous taker. Later, this ends the celebration or
    // crying that RunPenalty left running.
    if (SoccerPlayer* previous = stage.IsPenalty() ? stage.setPiece.taker.Get() : nullptr) {
        previous->Controller()->Celebrate(false);
        previous->Controller()->Cry(false);
        previous->ResetShotPowerLerp();
    }
    SoccerPlayer& taker = *team.GetPenaltyShooter();
    taker.SetShotPowerLerp(0, kPower);
    return taker;
}

// The order matters. The ball and `setPiece` must be set before SetupPenalty reads them, and the
// teams are reset before it moves the taker to his own spot.
void Shootout::PlacePlayersForPenalty(SoccerPlayer& taker, FieldSide side) {
    const bool isForHumanTeam = stage.IsInHumanTeam(&taker);
    stage.SwitchState(isForHumanTeam ? GameState::PenaltyAttacking : GameState::PenaltyDefending);
    result = PenaltyResult::None;
    const Vec3 spot = Stadium::Instance()->BallPenaltyPoint(side)->Position();
    stage.PlaceBall(spot);
    for (Team* team : stage.Teams()) {
        team->ResetAllPlayers(0.5f);
        team->PenaltyPosition(side, false);
        team->LookAt(Flat(spot), true);
    }
    stage.setPiece = {.kind = SetPiece::Penalty, .taker = &taker, .isForHumanTeam = isForHumanTeam, .side = side};
    SetupPenalty(taker);
    stage.NotifyPlayersPlaced(stage.gameState);
}

void Shootout::SetupPenalty(SoccerPlayer& taker) {
    const Stadium& stadium = *Stadium::Instance();
    const Vec3 ball = BallController::Instance()->Position();
    const Object& takerSpot = *stadium.PlayerPenaltyPoint(stage.setPiece.side);
    const float heading = stadium.BallPenaltyPoint(stage.setPiece.side)->Heading();
    BallController::Instance()->UpdateOwnership(&taker);
    taker.PlaceOnGround(takerSpot.Position());
    taker.SetAngle(takerSpot.Heading());
    stage.SwitchToKickCamera(
        stage.setPiece.side == FieldSide::Right ? Core::VirtualCamera_PenaltyRight : Core::VirtualCamera_PenaltyLeft,
        ball, heading);
    stage.ToggleGameUi(true);
    if (stage.setPiece.isForHumanTeam) {
        BeginSetPieceAiming(ball, heading);
    } else {
        // A dummy goalkeeper gets no dive buttons, although he still becomes the controlled
        // player.
        const bool canDive = !stage.TeamA().Brankar()->isDummy;
        stage.Controls().SwitchByState();
        stage.Controls().SetupControls({.jumpLeft = canDive, .jumpRight = canDive});
        stage.Controls().ResetSwipeClampType();
        stage.penaltyArrow->Hide();
        stage.SwitchControlledPlayer(stage.TeamA().Brankar());
    }
    if (stage.controlledPlayer) stage.controlledPlayer->Controller()->EnableArrow(false);
}

/// Waits until the penalty is decided. If the ball can no longer go in, the penalty counts as missed.
Routine Shootout::DetectMissedPenalty() {
    constexpr float kMaxDeadTime = 0.25f;
    float deadTime = 0;
    while (result == PenaltyResult::None) {
        co_await NextFrame();
        const bool isDead = BallController::Instance()->IsMoving() && !stage.HasTransition() && !BallMovementCheck();
        // Counts uninterrupted time only, so one frame in which the ball can still go in starts it
        // again. At 0.1 seconds a frame, the third dead frame in a row makes it a miss.
        deadTime = isDead ? deadTime + stage.DeltaTime() : 0;
        if (deadTime > kMaxDeadTime) SetResult(PenaltyResult::Missed);
    }
}

/// Whether the ball can still go in, because it is moving towards the goal, or is close to the goal and still fast
/// enough.
bool Shootout::BallMovementCheck() const {
    constexpr float kMinSpeed = 4;
    const BallController& ball = *BallController::Instance();
    const Branka* goal = Stadium::Instance()->GetBranka(stage.setPiece.side);
    const Vec3 toGoal = goal->GetObject().Position() - ball.Position();
    const Vec3 velocity = ball.Movement()->Velocity();
    // A ball that has passed the goal moves away from it, which makes the product negative. A
    // rebound does so too, but still counts within one goal width at a speed of 4 or more. Two
    // units from a goal 7 wide, it is alive at speed 5 and dead at speed 3.
    if (glm::dot(velocity, toGoal) >= 0) return true;
    return glm::length(toGoal) <= goal->Width() && glm::length(velocity) >= kMinSpeed;
}

// Covers the ball that comes to rest, which DetectMissedPenalty leaves out because it looks only
// at a moving ball. A ball with an owner isn't a miss here, whether the taker still has it or a
// goalkeeper holds it.
void Shootout::OnBallStopped() {
    const bool wasKicked = stage.IsPenalty() && !stage.setPiece.canBeTaken && !stage.HasTransition();
    if (wasKicked && !BallController::Instance()->HasOwner()) SetResult(PenaltyResult::Missed);
}

bool Shootout::IsGoalkeeperReady() {
    const BallOwner* owner = BallController::Instance()->Owner();
    return !owner || owner->Type() != FieldObjectType::Goalkeeper || owner->Controller()->IsReady();
}

void Shootout::RecordPenalty(SoccerPlayer& taker) {
    const bool isScored = result == PenaltyResult::Scored;
    const TeamSide side = taker.ParentTeam()->teamSide;
    const bool countsAchievements = stage.matchMode->gameType != GameType::Pratcise;
    // True if the player's team scores or the opponents don't. A shot wide by the opponents
    // therefore sounds like a success, but only a save counts for the achievement and the quest
    // below.
    const bool isSuccess = isScored == stage.IsInHumanTeam(&taker);
    AudioManager::Play(isSuccess ? SoundType::PratciseCheckpoint : SoundType::PratciseCheckpointFail);
    if (isScored && stage.IsInHumanTeam(&taker)) {
        if (countsAchievements) ProgressEvents::UpdateAchiev(Core::AchievementGeneralPenaltyGoalsId);
        ProgressEvents::UpdateQuest(Core::QuestPenaltyGoals);
    } else if (result == PenaltyResult::Saved && stage.IsFacingPenalty()) {
        if (countsAchievements) ProgressEvents::UpdateAchiev(Core::AchievementGeneralPenaltyCatchesId);
        ProgressEvents::UpdateQuest(Core::QuestPenaltyDefend);
    }
    // The score is updated before the crew and the event are told, so they can read the new
    // values.
    stage.score.ShootoutKicksOf(side).push_back(isScored);
    if (isScored) ++stage.score.goals.GoalsOf(side);
    MatchCrew::ForEach([](MatchCrew& crew) { crew.OnScoreChanged(); });
    stage.PenaltyTaken.Raise(taker, isScored);
}

/// Shows the celebration of a goal until the player taps, for three seconds at most.
Routine Shootout::ShowGoalCelebration(SoccerPlayer& taker) {
    constexpr float kMaxDuration = 3;
    const GoalReport report = scorerStats.CreditGoal(*taker.ParentTeam(), &taker, false);
    taker.Controller()->Celebrate(true);
    MatchCrew::ForEach([&](MatchCrew& crew) {
        crew.OnGoalScored(report);
        crew.ShowGoalBanner(report);
    });
    stage.isWaitingForTap = true;
    float elapsed = 0;
    // Waits a frame before the first check, so a press in the frame of the goal doesn't skip the
    // celebration.
    do {
        co_await NextFrame();
        elapsed += stage.DeltaTime();
    } while (elapsed < kMaxDuration && !stage.IsContinuePressed());
    stage.isWaitingForTap = false;
    MatchCrew::ForEach([](MatchCrew& crew) { crew.OnGoalCelebrationEnded(); });
}

// ---- Practice tutorial ----

/// Explains how to shoot before the player's first kick, and how to save before the opponents' first kick. Each
/// explanation stays until the player taps. With swipe controls, a hand also demonstrates the shot until the player has
/// scored.
Routine Shootout::ShowTutorial() {
    constexpr Vec2 kBesideTaker{400, -150};
    std::vector<std::string> texts;
    // Both teams kick once in round 1, so each explanation appears once. The intro text comes
    // before the home team's kick only.
    if (round == 1) {
        const bool isFirstKick = stage.setPiece.taker->ParentTeam() == &stage.HomeTeam();
        if (isFirstKick && !stage.Config().introText.empty()) texts.push_back(stage.Config().introText);
        texts.push_back(InstructionsFor(stage.setPiece.isForHumanTeam ? "shoot" : "save"));
    }
    stage.Controls().inputEnabled = texts.empty();
    for (const std::string& text : texts) {
        stage.Bubble().Setup(text, kBesideTaker, PratciseBubbleDirection::Center);
        stage.Bubble().Show();
        stage.isWaitingForTap = true;
        // Each text gets a new delay, so the tap that closes one text doesn't close the next as
        // well.
        InputDelay noticed;
        noticed.Begin();
        co_await Until{[&] {
            return noticed &&
                   (stage.IsContinuePressed() || stage.Controls().FindNewTouchTarget() == TouchTarget::Controls);
        }};
    }
    stage.isWaitingForTap = false;
    const bool isTutorial = IsPratciseShootoutTutorialDefend();
    // In the goalkeeping lesson, input stays off until SetPratciseShootoutTutorialHand turns it on
    // with the dive hint.
    stage.Controls().inputEnabled = !isTutorial;
    if (auto* keeper = PlayerGoalkeeperController()) keeper->isPenaltyLesson = isTutorial;
    if (!texts.empty()) {
        stage.Controls().ConsumePresses(stage.setPiece.isForHumanTeam);
        stage.Bubble().ForceHide();
    }
    if (IsPratciseShootoutTutorialAttack()) SetPratciseShootoutTutorialHand(true, true);
}

// Builds keys such as "shootout_shoot_swipe" with swipe controls and "shootout_save" without them.
std::string Shootout::InstructionsFor(std::string_view action) const {
    return Loc::Get(Format("shootout_{0}{1}", action, stage.Controls().IsSwipe() ? "_swipe" : ""));
}

bool Shootout::IsPratciseShootoutTutorialAttack() const {
    return stage.IsPratciseShootout() && stage.Controls().IsSwipe() && stage.IsTakingPenalty() &&
           stage.score.goals.GoalsOf(stage.TeamA().teamSide) == 0;
}

// True while the opponents have scored with every earlier penalty. In round 2, one goal against
// gives 2 == 1 + 1, so the lesson is repeated. With none, it is over, because a penalty has been
// kept out or missed.
bool Shootout::IsPratciseShootoutTutorialDefend() const {
    return stage.IsPratciseShootout() && stage.Controls().IsSwipe() && stage.IsFacingPenalty() &&
           round == stage.score.goals.GoalsOf(stage.TeamB().teamSide) + 1;
}

Player::v3::GoalKeeperController* Shootout::PlayerGoalkeeperController() const {
    return dynamic_cast<Player::v3::GoalKeeperController*>(stage.TeamA().Brankar()->Controller());
}

/// Freezes the game until the player has chosen where the goalkeeper dives.
Routine Shootout::PauseUntilDiveChosen() {
    const auto* keeper = PlayerGoalkeeperController();
    const Clock::TimePause timePause = stage.GetWorld().clock.Pause();
    // Without a suitable goalkeeper controller the wait ends at once, as no dive could ever be
    // chosen.
    co_await Until{[keeper] { return !keeper || keeper->HasPenaltyJumpHint(); }};
    SetPratciseShootoutTutorialHand(false, false);
}

void Shootout::SetPratciseShootoutTutorialHand(bool active, bool isAttacking) {
    constexpr float kBesideKeeper = 6;
    const BallController& ball = *BallController::Instance();
    if (!stage.IsPratciseShootout() || !stage.Controls().IsSwipe()) return;
    if (!active) return MatchCrew::ForEach([](MatchCrew& crew) { crew.HideGestureHint(); });
    const Vec3 goal = Stadium::Instance()->GetBranka(stage.setPiece.side)->GetObject().Position();
    const auto* keeper = dynamic_cast<const IBrankarController*>(stage.TeamA().Brankar()->Controller());
    const Vec3 from = isAttacking || !keeper ? ball.Position() : keeper->FocusPointRaw();
    // For a shot, the hand moves from the ball to a point 6 units along z from the goal's
    // position. For a save, start and end are the same point.
    const Vec3 to = isAttacking ? goal + Vec3(0, 0, kBesideKeeper) : from;
    const bool isShown = MatchCrew::Any([&](MatchCrew& crew) { return crew.ShowGestureHint(isAttacking, from, to); });
    if (isAttacking) return;
    stage.Controls().inputEnabled = true;
    // Pauses only if a crew member shows the hint. Otherwise, the game would stand still without
    // telling the player why.
    if (isShown) stage.RunDuringInterruption(PauseUntilDiveChosen());
}

}  // namespace Corvane::KeldarFootball
