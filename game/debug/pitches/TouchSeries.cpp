// A headless run of "touch". Performs recorded gestures in both control schemes, and prints a line for each.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/control/touch/PlayerInputManager.h"
#include "game/debug/pitches/TouchPracticePitch.h"
#include "game/debug/thumbs/SimulatedTouches.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

using Exercise = TouchExercise;

/// A touch that stays in place or moves in a straight line. If `start` is empty, only the stick is used.
struct Stroke {
    std::optional<SimulatedTouches::TouchTarget> start = {}, end = {};
    float seconds = 0.1f;
};
struct Recording {
    std::string_view name;
    bool usesSwipes;
    Exercise exercise;
    Stroke stroke;
    bool isTheirBall = false;
    Vec2 stickDirection{0};  ///< direction of the stick; the stick moves there gradually if nothing else is touched
    std::string_view nextButton{};  ///< a button to tap for the receiver while the pass is under way
};

constexpr std::string_view kPass = "Controls/Pass", kShoot = "Controls/Shoot", kSpecial = "Controls/Special";
constexpr Vec2 kRight{1, 0}, kDown{0, -1};

const Recording kRecordings[] = {
    {"stick-right", false, Exercise::OpenPlay, {.seconds = 1.5f}, false, kRight},
    {"pass-short", false, Exercise::OpenPlay, {kPass, {}, 0.2f}},
    {"pass-full", false, Exercise::OpenPlay, {kPass, {}, 0.8f}},
    {"pass-on", false, Exercise::OpenPlay, {kPass, {}, 0.2f}, false, kDown, kPass},
    {"pass-then-shoot", false, Exercise::OpenPlay, {kPass, {}, 0.2f}, false, kRight, kShoot},
    {"pass-then-special", false, Exercise::OpenPlay, {kPass, {}, 0.2f}, false, kDown, kSpecial},
    {"shoot-half", false, Exercise::OpenPlay, {kShoot, {}, 0.35f}},
    {"special-tap", false, Exercise::OpenPlay, {kSpecial}},
    {"sprint", false, Exercise::OpenPlay, {kSpecial, {}, 2}, false, kDown},
    {"switch", false, Exercise::OpenPlay, {kPass}, true},
    {"press", false, Exercise::OpenPlay, {kShoot, {}, 1.5f}, true},
    {"slide", false, Exercise::OpenPlay, {kSpecial}, true},
    {"aim", false, Exercise::FreeKick, {.seconds = 0.6f}, false, kRight},
    {"free-kick", false, Exercise::FreeKick, {kShoot, {}, 0.4f}},
    {"corner", false, Exercise::Corner, {kShoot, {}, 0.4f}},
    {"throw-in", false, Exercise::ThrowIn, {kShoot, {}, 0.3f}},
    {"goal-kick", false, Exercise::GoalKick, {kShoot, {}, 0.4f}},
    {"penalty", false, Exercise::Penalty, {kShoot, {}, 0.4f}},
    {"dive-left", false, Exercise::OpponentPenalty, {"Controls/DiveLeft"}},

    {"tap-mate", true, Exercise::OpenPlay, {Vec3(28, 0, 22)}},
    {"swipe-goal", true, Exercise::OpenPlay, {Vec3(0), Vec3(20, 0, 0), 0.25f}},
    {"tap-switch", true, Exercise::OpenPlay, {Vec3(26, 0, -12)}, true},
    {"swipe-slide", true, Exercise::OpenPlay, {Vec3(12, 0, 0), Vec3(27, 0, 8), 0.2f}, true},
    {"rest", true, Exercise::OpenPlay, {Vec3(10, 0, 5), {}, 1.5f}, true},
    {"swipe-free-kick", true, Exercise::FreeKick, {Vec2(0, -240), Vec2(40, 100), 0.25f}},
    {"tap-corner", true, Exercise::Corner, {Vec3(86, 0, -6)}},
    {"tap-throw-in", true, Exercise::ThrowIn, {Vec3(34, 0, -47)}},
    {"tap-goal-kick", true, Exercise::GoalKick, {Vec3(-40, 0, 6)}},
    {"swipe-goal-kick", true, Exercise::GoalKick, {Vec2(0, -240), Vec2(40, 100), 0.25f}},
    {"swipe-penalty", true, Exercise::Penalty, {Vec2(0, -140), Vec2(270, 180), 0.25f}},
    {"tap-dive", true, Exercise::OpponentPenalty, {Vec2(240, 100)}},
};

constexpr std::string_view kOrderNames[] = {
    "none",   "dive", "throw-in",        "corner", "goal-kick-pass", "goal-kick", "penalty", "pass", "first-time-pass",
    "switch", "shot", "first-time-shot", "slide"};

/// The possible reactions of a footballer to a gesture. If he does several of these things, only the last one in this
/// list is reported.
enum class Action { Nothing, Aim, Run, Sprint, Chase, Switch, Trick, Tackle, Dive, Pass, Shot };
constexpr std::string_view kActionNames[] = {"nothing", "aim",    "run",  "sprint", "chase", "switch",
                                             "trick",   "tackle", "dive", "pass",   "shot"};

class TouchSeries : public Component {
public:
    static void Describe(Engine::Type<TouchSeries>& type) { type.SetUpdateOrder(UpdateOrder::kGame + 1); }
    void OnStart() override;
    void OnDisable() override;
    void Update() override;

private:
    Routine PlayAll();
    Routine Play(const Recording& recording);
    Routine TapForReceiver(std::string_view button);
    Routine PushGradually(Vec2 direction, float seconds);
    void OnGesture(const Gesture&, GestureAction order) { gestureMeaning = kOrderNames[size_t(order)]; }
    Action CurrentAction() const;
    std::string Outcome() const;

    SimulatedTouches touches{*this};
    Ref<TouchPracticePitch> pitch;
    Ref<SoccerPlayer> footballer;  // the footballer who was controlled when the gesture started
    Vec3 from{0};
    Vec2 aim{0};
    std::string_view gestureMeaning;         // how the controls interpreted a gesture on the pitch
    Action highestAction = Action::Nothing;  // the one of his actions so far that comes last in Action
    float power = 0;
    bool isDone = true;
};

const ComponentRegistration<TouchSeries> kTouchSeries;

void TouchSeries::OnStart() {
    pitch = GetObject().Get<TouchPracticePitch>();
    if (!pitch->ShouldRunTestSeries("")) return;
    pitch->Controls().GestureFinished().Subscribe<&TouchSeries::OnGesture>(this);
    StartRoutine(PlayAll());
}
void TouchSeries::OnDisable() {
    if (pitch) pitch->Controls().GestureFinished().Unsubscribe<&TouchSeries::OnGesture>(this);
}

void TouchSeries::Update() {
    if (isDone || !footballer) return;
    const Action action = CurrentAction();
    if (action <= highestAction) return;
    highestAction = action;
    power = footballer->ShotPower();
}

Action TouchSeries::CurrentAction() const {
    const AbstractController& controller = *footballer->Controller();
    const bool isPenalty = pitch->CurrentExercise() == Exercise::OpponentPenalty;
    const std::pair<bool, Action> checks[] = {
        {footballer->State() == PlayerState::Shooting, Action::Shot},
        {footballer->State() == PlayerState::Passing, Action::Pass},
        {footballer->IsGoalkeeper() && controller.IsAnimating(), isPenalty ? Action::Dive : Action::Shot},
        {footballer->State() == PlayerState::Tackling, Action::Tackle},
        {controller.IsSpecialMove(), Action::Trick},
        {pitch->ControlledFootballer() != footballer, Action::Switch},
        {footballer->IsFocusing(), Action::Chase},
        {controller.IsSprinting(), Action::Sprint},
        {controller.IsMoving(), Action::Run},
        {pitch->AimAngles() != aim, Action::Aim},
    };
    const auto* sign = std::ranges::find(checks, true, &std::pair<bool, Action>::first);
    return sign == std::end(checks) ? Action::Nothing : sign->second;
}

Routine TouchSeries::PlayAll() {
    for (const Recording& recording : kRecordings) co_await Play(recording);
    GetWorld().Quit();
}

Routine TouchSeries::Play(const Recording& recording) {
    constexpr float kSettling = 1, kRunUp = 0.9f, kFlight = 3;  // in seconds; a dive has to wait for the taker's run-up
    StoredSettings::ToggleSwipe(recording.usesSwipes);
    pitch->StartExercise(recording.exercise);
    if (recording.isTheirBall) pitch->AwayPlayers()[1]->GiveBall(BallController::Instance());
    co_await Seconds(recording.exercise == Exercise::OpponentPenalty ? kSettling + kRunUp : kSettling);

    footballer = pitch->ControlledFootballer();
    from = footballer->Position();
    gestureMeaning = "";
    highestAction = Action::Nothing;
    aim = pitch->AimAngles();
    isDone = false;
    const auto& [start, end, seconds] = recording.stroke;
    if (!start) {
        co_await PushGradually(recording.stickDirection, seconds);
    } else {
        if (recording.stickDirection != Vec2(0)) touches.PushStick(recording.stickDirection);
        co_await touches.Swipe(*start, end.value_or(*start), seconds);
        if (!recording.nextButton.empty()) co_await TapForReceiver(recording.nextButton);
        touches.ReleaseStick();
    }
    co_await Seconds(kFlight);
    isDone = true;
    std::string line =
        Format("touch scheme={0} gesture={1}", recording.usesSwipes ? "swipes" : "buttons", recording.name);
    if (!gestureMeaning.empty()) line += Format(" meant={0}", gestureMeaning);
    line += Format(" told={0}", kActionNames[size_t(highestAction)]);
    if (highestAction >= Action::Pass) line += Format(" power={0}", int(std::lround(power * 100)));
    Report(line + " came=" + Outcome());
}

/// Taps a button while a pass is on its way, so that the receiver carries out the action.
Routine TouchSeries::TapForReceiver(std::string_view button) {
    constexpr float kFlies = 0.1f, kArrives = 3;
    const BallController& ball = *BallController::Instance();
    co_await Until([&ball] { return !ball.HasOwner(); });
    co_await Seconds(kFlies);
    footballer = pitch->ControlledFootballer();
    highestAction = Action::Nothing;
    co_await touches.Tap(button);
    co_await Seconds(kArrives);
}

Routine TouchSeries::PushGradually(Vec2 direction, float seconds) {
    const int frames = int(std::lround(seconds * 60));
    for (int frame = 0; frame < frames; ++frame) {
        touches.PushStick(direction * (float(frame) / float(frames)));
        co_await NextFrame();
    }
    touches.ReleaseStick();
    co_await NextFrame();
}

std::string TouchSeries::Outcome() const {
    if (pitch->goalCount) return "goal";
    if (pitch->outOfPlayCount) return "out";
    if (highestAction == Action::Aim) return Format("yaw={0}", int(std::lround(pitch->AimAngles().x)));
    const auto* owner = dynamic_cast<const SoccerPlayer*>(BallController::Instance()->Owner());
    const std::string moved = Format(" moved={0}", int(std::lround(glm::distance(from, footballer->Position()))));
    if (!owner) return "free-ball" + moved;
    if (owner == footballer) return "his-ball" + moved;
    const bool isOurs = owner->ParentTeam() == footballer->ParentTeam();
    return (owner->IsGoalkeeper() ? "keeper-has-it" : isOurs ? "mate-has-it" : "opponent-has-it") + moved;
}

}  // namespace

}  // namespace Corvane::KeldarFootball
