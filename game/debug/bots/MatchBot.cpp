#include "game/debug/bots/MatchBot.h"

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/bots/TrialMatch.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/match/director/Game.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {

const Register<MatchBot> kMatchPerson;

/// Closes the pause menu or the replay if a missed tap has opened it. This is a separate component because the replay
/// pauses all others.
class MissedTap final : public Component {
public:
    static void Describe(Type<MissedTap>&) {}
    void OnStart() override {
        GetWorld().NeverHold(GetObject());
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
const Register<MissedTap> kMissedTap;

}  // namespace

void MatchBot::Describe(Type<MatchBot>& type) {
    type.UpdateOrder(-101);  // before the match
    type.Fields<&MatchBot::game, &MatchBot::trial>();
}

/// Sets the control scheme here because the controls read it when they start.
void MatchBot::OnEnable() {
    if (!trial->HasOption("person") || (GetWorld().hasWindow && !trial->HasOption("shown"))) return SetEnabled(false);
    counted.emplace();
    skill = BotProfile::Named(*trial);
    if (const auto options = BotStrategy::Of(*trial)) habit.emplace(*options);
    thumbs.skill = skill.thumbs;
    sight.delay = skill.seesLate;
    swipes = trial->HasOption("swipes");
    schemeBefore = StoredSettings::Swipe();
    StoredSettings::ToggleSwipe(swipes);
}

void MatchBot::OnStart() {
    game->PeriodEnded.Subscribe<&MatchBot::OnPeriod>(this);
    if (!GetWorld().hasWindow) GetWorld().Create("MissedTap", &GetObject()).Add<MissedTap>();
}

void MatchBot::OnDisable() {
    if (schemeBefore) StoredSettings::ToggleSwipe(*schemeBefore);
}

void MatchBot::OnPeriod(const MatchBreak& ended) {
    if (ended.next != MatchBreak::Next::Leave) return;
    Report(Format("person skill={0} scheme={1} tackles={2} won={3} against={4} lost={5} {6}", skill.name,
                  swipes ? "swipes" : "buttons", tackles.ours.begun, tackles.ours.won, tackles.theirs.begun,
                  tackles.theirs.won, figures.Summary()));
    Report("touched " + (*counted)->Summary());
}

void MatchBot::Update() {
    if (!game->IsSetUp() || game->IsLoading()) return;
    if (game->IsPaused()) return;
    sight.Look(*game);
    if (game->IsPlaying()) tackles.Watch(*game);
    figures.Watch(*game);
    untilDecision -= Delta();
    if (!deed && taps.IsDue(*game)) {
        thumbs.ReleaseStick();
        StartAction(TapToGoOn(thumbs, *game));
    } else if (game->HasTransition() || game->IsWaitingForTap()) {
        return;
    } else if (game->setPiece) {
        // The game waits for a dive, though the bot may have dived too early.
        const bool isClockStopped = GetWorld().clock.scale == 0;
        if (deed || !(game->setPiece.canBeTaken || isClockStopped)) return;
        thumbs.ReleaseStick();
        if (game->IsFacingPenalty()) {
            StartAction(Dive());
        } else if (game->setPiece.isForHumanTeam) {
            StartAction(game->IsPenalty() ? TakePenalty() : TakeSetPiece());
        }
    } else if (StillRunsBack()) {
        RunTo(sight.Now(), -TheirGoal());
    } else if (game->IsPlaying() && untilDecision <= 0) {
        untilDecision = skill.decidesEvery;
        Decide();
    }
}

/// True for half a second after the bot's goalkeeper has caught the ball, because a human player doesn't stop chasing
/// at once.
bool MatchBot::StillRunsBack() {
    constexpr float kReaction = 0.5f;
    const BallOwner* owner = BallController::Instance()->Owner();
    const bool hasCaught = owner && owner->BallInHands() && owner->ParentTeam() == &game->TeamA();
    sinceCatch = hasCaught ? sinceCatch + Delta() : 0;
    return hasCaught && sinceCatch < kReaction;
}

// ---- Decisions ----

Vec3 MatchBot::TheirGoal() const { return {100 * Upfield(game->TeamA().fieldSide), 0, 0}; }

/// Pushes the stick towards a point, but never off the pitch.
void MatchBot::RunTo(const PitchView& view, Vec3 point) {
    constexpr Vec3 kEdge{98, 0, 57};
    if (!view.me) return thumbs.PushStick(Vec2(0));
    const Vec3 direction = Normalized(Flat(glm::clamp(point, -kEdge, kEdge) - view.me->at));
    thumbs.PushStick({direction.x, direction.z});
}

void MatchBot::Decide() {
    constexpr float kSlowBall = 10;
    const PitchView view = sight.Now();
    if (habit) habit->See(view, GetWorld().clock.Time());
    if (deed && aim) return RunTo(view, *aim);
    if (view.ball == PitchView::Ball::Mine && view.me) {
        PlayOn(view);
    } else if (view.ball == PitchView::Ball::Theirs || !view.wasOurs || glm::length(view.ballSpeed) < kSlowBall) {
        Defend(view);
    } else {
        AwaitBall(view);
    }
}

/// Called while a pass to a teammate is on its way. A hasty bot already requests the next action: a shot if it would
/// shoot from there, otherwise a pass.
void MatchBot::AwaitBall(const PitchView& view) {
    constexpr float kHastyChance = 0.2f;  // probability per decision
    thumbs.PushStick(Vec2(0));
    if (!skill.isHasty || deed || !view.me || GetWorld().random.Value() > kHastyChance) return;
    using Deed = BotDecision::Deed;
    const BotDecision choice = BotDecision::Of(view, skill, TheirGoal(), GetWorld().random);
    const auto next = choice.deed == Deed::Shoot ? std::optional(choice) : BestPass(view, TheirGoal());
    if (!next) return;
    hasRequestedKick = true;
    StartAction(next->deed == Deed::Shoot ? Shoot(next->to) : Pass(*next));
}

bool MatchBot::IsFar(const PitchView& view) const {
    constexpr float kFarDistance = 45;
    return view.me && glm::distance(view.me->at, TheirGoal()) > kFarDistance;
}

/// True if an opponent is close beside or behind the dribbler, where a trick would surprise him.
bool MatchBot::IsHunted(const PitchView& view) {
    constexpr float kClose = 3, kAhead = 0.3f;
    return std::ranges::any_of(view.footballers, [&](const PitchView::Footballer& footballer) {
        const Vec3 offset = footballer.at - view.me->at;
        return !footballer.isOurs && glm::length(offset) < kClose &&
               glm::dot(Normalized(offset), view.me->facing) < kAhead;
    });
}

bool MatchBot::HasNearerMate(const PitchView& view) {
    constexpr float kFarDistance = 12, kCloserFactor = 0.5f;
    const float mine = view.me ? glm::distance(view.me->at, view.ballAt) : 0;
    return mine > kFarDistance && std::ranges::any_of(view.footballers, [&](const PitchView::Footballer& teammate) {
               return teammate.isOurs && !teammate.isKeeper &&
                      glm::distance(teammate.at, view.ballAt) < mine * kCloserFactor;
           });
}

void MatchBot::PlayOn(const PitchView& view) {
    if (skill.copies && CopyRun(view)) return;
    const BotDecision choice =
        habit ? habit->Choose(view, TheirGoal()) : BotDecision::Of(view, skill, TheirGoal(), GetWorld().random);
    RunTo(view, choice.to);
    if (deed) return;
    if (std::exchange(hasRequestedKick, false))
        return StartAction(SeeKick());  // waits for the kick that it has requested
    if (view.me->isKeeper)
        return StartAction(Pass(BestPass(view, TheirGoal()).value_or(BotDecision{.to = TheirGoal()})));
    if (skill.showsOff && IsHunted(view)) return StartAction(Trick());
    if (choice.deed == BotDecision::Deed::Pass && !KeepsBall()) StartAction(Pass(choice));
    if (choice.deed == BotDecision::Deed::Cross) StartAction(Cross(choice));
    if (choice.deed == BotDecision::Deed::Shoot) StartAction(Shoot(choice.to));
    if (choice.deed == BotDecision::Deed::Trick) StartAction(Trick());
    const bool sprints = skill.weighs ? choice.isFree && !skill.showsOff : skill.sprints;
    if (choice.deed == BotDecision::Deed::Run && sprints && IsFar(view)) StartAction(Sprint());
}

/// A bot that shows off waits for opponents, and passes only now and then.
bool MatchBot::KeepsBall() const {
    constexpr float kPassChance = 0.3f;
    return skill.showsOff && GetWorld().random.Value() > kPassChance;
}

void MatchBot::Defend(const PitchView& view) {
    hasRequestedKick = false;
    if (view.ball == PitchView::Ball::Free || !skill.holdsPress) {
        RunTo(view, view.ballAt);
    } else {
        thumbs.PushStick(Vec2(0));  // the footballer chases by himself
    }
    // If a loose ball was his team's, the buttons pass and shoot instead.
    if (deed || (view.ball == PitchView::Ball::Free && view.wasOurs)) return;
    StartAction(HasNearerMate(view) ? Switch() : Press());
}

}  // namespace Corvane::KeldarFootball
