#include "game/debug/bots/MatchBot.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/bots/MatchOptions.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<MatchBot> kMatchBot;

/// Closes the pause menu or the replay if the bot has opened it by mistake. This is a separate component, because a
/// replay pauses all others.
class OverlayCloser final : public Component {
public:
    static void Describe(Type<OverlayCloser>&) {}
    void OnStart() override {
        GetWorld().ExemptFromFreeze(GetObject());
        StartRoutine(CloseOverlays());
    }

private:
    Routine CloseOverlays() {
        constexpr float kCheckInterval = 0.25f;
        for (;;) {
            co_await RealSeconds(kCheckInterval);
            for (const char* button : {"Resume", "Replay/Screen/Close"}) {
                if (touches.CanTouch(button)) co_await touches.Tap(button);
            }
        }
    }

    SimulatedTouches touches{*this};
};
const ComponentRegistration<OverlayCloser> kOverlayCloser;

}  // namespace

void MatchBot::Describe(Type<MatchBot>& type) {
    type.SetUpdateOrder(UpdateOrder::kGame - 1);
    type.Fields<&MatchBot::game, &MatchBot::matchOptions>();
}

/// Reads the bot's options and sets the control scheme. This must happen before the controls read the setting in
/// OnStart.
void MatchBot::OnEnable() {
    if (!matchOptions->HasOption("person") || (GetWorld().hasWindow && !matchOptions->HasOption("shown")))
        return SetEnabled(false);
    actionCounter.emplace();
    profile = BotProfile::FromOptions(*matchOptions);
    if (const auto options = BotStrategy::FromOptions(*matchOptions)) actionSelector.emplace(*options);
    touches.skill = profile.touchSkill;
    vision.perceptionDelay = profile.perceptionDelay;
    usesSwipes = matchOptions->HasOption("swipes");
    savedSwipeSetting = StoredSettings::Swipe();
    StoredSettings::ToggleSwipe(usesSwipes);
}

void MatchBot::OnStart() {
    game->PeriodEnded.Subscribe<&MatchBot::OnPeriodEnded>(this);
    if (!GetWorld().hasWindow) GetWorld().Create("MissedTap", &GetObject()).Add<OverlayCloser>();
}

void MatchBot::OnDisable() {
    if (savedSwipeSetting) StoredSettings::ToggleSwipe(*savedSwipeSetting);
}

void MatchBot::OnPeriodEnded(const PeriodSummary& summary) {
    if (summary.nextPhase != PeriodSummary::NextPhase::Leave) return;
    Report(Format("person skill={0} scheme={1} tackles={2} won={3} against={4} lost={5} {6}", profile.name,
                  usesSwipes ? "swipes" : "buttons", tackleCounter.ownTeam.attempted, tackleCounter.ownTeam.won,
                  tackleCounter.opponents.attempted, tackleCounter.opponents.won, stats.Summary()));
    Report("touched " + (*actionCounter)->Summary());
}

void MatchBot::Update() {
    if (!game->IsReady() || game->IsLoading()) return;
    if (game->IsPaused()) return;
    vision.Update(*game);
    if (game->IsPlaying()) tackleCounter.Update(*game);
    stats.Update(*game);
    timeUntilDecision -= DeltaTime();
    if (!currentAction && tapPromptDetector.ShouldTap(*game)) {
        touches.ReleaseStick();
        StartAction(TapToContinue(touches, *game));
    } else if (game->HasTransition() || game->IsWaitingForTap()) {
        return;
    } else if (game->setPiece) {
        // If the bot has dived too early at a penalty, the clock is still stopped, and the bot has to dive again.
        const bool isClockStopped = GetWorld().clock.IsPaused();
        if (currentAction || !(game->setPiece.canBeTaken || isClockStopped)) return;
        touches.ReleaseStick();
        if (game->IsFacingPenalty()) {
            StartAction(Dive());
        } else if (game->setPiece.isForHumanTeam) {
            StartAction(game->IsPenalty() ? TakePenalty() : TakeSetPiece());
        }
    } else if (IsWaitingAfterCatch()) {
        RunTo(vision.CurrentView(), -OpposingGoalPosition());
    } else if (game->IsPlaying() && timeUntilDecision <= 0) {
        timeUntilDecision = profile.decisionInterval;
        ChooseAction();
    }
}

/// True for half a second after the bot's goalkeeper has caught the ball, because a human player wouldn't react
/// immediately.
bool MatchBot::IsWaitingAfterCatch() {
    constexpr float kReaction = 0.5f;
    const BallOwner* owner = BallController::Instance()->Owner();
    const bool hasCaught = owner && owner->BallInHands() && owner->ParentTeam() == &game->TeamA();
    timeSinceCatch = hasCaught ? timeSinceCatch + DeltaTime() : 0;
    return hasCaught && timeSinceCatch < kReaction;
}

// ---- Decisions ----

Vec3 MatchBot::OpposingGoalPosition() const { return {100 * UpfieldSign(game->TeamA().fieldSide), 0, 0}; }

/// Pushes the stick towards a point. Points outside the pitch are clamped to the pitch.
void MatchBot::RunTo(const PitchView& view, Vec3 point) {
    constexpr Vec3 kEdge{98, 0, 57};
    if (!view.controlledFootballer) return touches.PushStick(Vec2(0));
    const Vec3 direction = Normalized(Flat(glm::clamp(point, -kEdge, kEdge) - view.controlledFootballer->position));
    touches.PushStick({direction.x, direction.z});
}

void MatchBot::ChooseAction() {
    constexpr float kSlowBall = 10;
    const PitchView view = vision.CurrentView();
    if (actionSelector) actionSelector->Update(view, GetWorld().clock.Time());
    if (currentAction && aimPoint) return RunTo(view, *aimPoint);
    if (view.possession == PitchView::Possession::Self && view.controlledFootballer) {
        PlayWithBall(view);
    } else if (view.possession == PitchView::Possession::Opponent || !view.wasOwnTeamLastInPossession ||
               glm::length(view.ballVelocity) < kSlowBall) {
        Defend(view);
    } else {
        AwaitPass(view);
    }
}

/// Called while a pass to a teammate is on its way. A hasty bot sometimes requests the next pass or shot before the
/// ball arrives.
void MatchBot::AwaitPass(const PitchView& view) {
    constexpr float kHastyChance = 0.2f;  // probability per decision
    touches.PushStick(Vec2(0));
    if (!profile.prefersFirstTimeKicks || currentAction || !view.controlledFootballer ||
        GetWorld().random.NextFloat() > kHastyChance)
        return;
    using Action = BotDecision::Action;
    const BotDecision choice = BotDecision::Choose(view, profile, OpposingGoalPosition(), GetWorld().random);
    const auto next = choice.action == Action::Shoot ? std::optional(choice) : BestPass(view, OpposingGoalPosition());
    if (!next) return;
    hasRequestedKick = true;
    StartAction(next->action == Action::Shoot ? Shoot(next->target) : Pass(*next));
}

bool MatchBot::IsFarFromGoal(const PitchView& view) const {
    constexpr float kFarDistance = 45;
    return view.controlledFootballer &&
           glm::distance(view.controlledFootballer->position, OpposingGoalPosition()) > kFarDistance;
}

/// Whether an opponent is close beside or behind the footballer with the ball, and could therefore be beaten with a
/// trick.
bool MatchBot::IsUnderPressure(const PitchView& view) {
    constexpr float kClose = 3, kAhead = 0.3f;
    return std::ranges::any_of(view.footballers, [&](const PitchView::Footballer& footballer) {
        const Vec3 offset = footballer.position - view.controlledFootballer->position;
        return !footballer.isTeammate && glm::length(offset) < kClose &&
               glm::dot(Normalized(offset), view.controlledFootballer->facingDirection) < kAhead;
    });
}

bool MatchBot::HasTeammateCloserToBall(const PitchView& view) {
    constexpr float kFarDistance = 12, kCloserFactor = 0.5f;
    const float mine =
        view.controlledFootballer ? glm::distance(view.controlledFootballer->position, view.ballPosition) : 0;
    return mine > kFarDistance && std::ranges::any_of(view.footballers, [&](const PitchView::Footballer& teammate) {
               return teammate.isTeammate && !teammate.isGoalkeeper &&
                      glm::distance(teammate.position, view.ballPosition) < mine * kCloserFactor;
           });
}

void MatchBot::PlayWithBall(const PitchView& view) {
    if (profile.usesKnownExploits && ExploitOneOnOne(view)) return;
    const BotDecision choice = actionSelector
                                   ? actionSelector->ChooseAction(view, OpposingGoalPosition())
                                   : BotDecision::Choose(view, profile, OpposingGoalPosition(), GetWorld().random);
    RunTo(view, choice.target);
    if (currentAction) return;
    if (std::exchange(hasRequestedKick, false))
        return StartAction(WaitUntilBallKicked());  // wait for the kick that was requested earlier
    if (view.controlledFootballer->isGoalkeeper)
        return StartAction(
            Pass(BestPass(view, OpposingGoalPosition()).value_or(BotDecision{.target = OpposingGoalPosition()})));
    if (profile.prefersTricks && IsUnderPressure(view)) return StartAction(DoTrick());
    if (choice.action == BotDecision::Action::Pass && !ShouldKeepBall()) StartAction(Pass(choice));
    if (choice.action == BotDecision::Action::Cross) StartAction(Cross(choice));
    if (choice.action == BotDecision::Action::Shoot) StartAction(Shoot(choice.target));
    if (choice.action == BotDecision::Action::Trick) StartAction(DoTrick());
    const bool sprints =
        profile.choosesBestAction ? choice.isPathClear && !profile.prefersTricks : profile.sprintsToGoal;
    if (choice.action == BotDecision::Action::Run && sprints && IsFarFromGoal(view)) StartAction(Sprint());
}

/// True if the bot should keep the ball instead of passing. Always false unless the bot's profile prefers tricks
/// (`prefersTricks`).
bool MatchBot::ShouldKeepBall() const {
    constexpr float kPassChance = 0.3f;
    return profile.prefersTricks && GetWorld().random.NextFloat() > kPassChance;
}

void MatchBot::Defend(const PitchView& view) {
    hasRequestedKick = false;
    if (view.possession == PitchView::Possession::Loose || !profile.holdsChaseButton) {
        RunTo(view, view.ballPosition);
    } else {
        touches.PushStick(Vec2(0));  // the footballer chases the ball by himself
    }
    // Ignore a loose ball after a pass or shot by the bot's own team, because the buttons would request the next pass
    // or shot.
    if (currentAction || (view.possession == PitchView::Possession::Loose && view.wasOwnTeamLastInPossession)) return;
    StartAction(HasTeammateCloserToBall(view) ? SwitchPlayer() : ChaseBall());
}

}  // namespace Corvane::KeldarFootball
