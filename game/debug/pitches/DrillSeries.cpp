// A headless run of "drill". Performs every exercise, and prints a line for each.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/ReportText.h"
#include "game/debug/pitches/Drill.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/legacy/control/SpeedHistory.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

class DrillSeries : public Component {
public:
    static void Describe(Type<DrillSeries>& type) { type.SetUpdateOrder(UpdateOrder::kLevelScript); }
    void OnStart() override;
    void Update() override;

private:
    struct Exercise {
        std::string_view name;
        Routine (DrillSeries::*perform)();
    };
    static const Exercise kExercises[];

    Routine PerformAll();
    Routine Run() { return MeasureRun(false, false); }
    Routine RunWithBall() { return MeasureRun(true, false); }
    Routine Sprint() { return MeasureRun(false, true); }
    Routine SprintWithBall() { return MeasureRun(true, true); }
    Routine MeasureRun(bool withBall, bool sprints);
    Routine Turn();
    Routine Pass();
    Routine Shot();
    Routine Tackle();
    Routine Slide();
    Routine Trick();
    Routine Celebrate();
    Routine ThrowIn();
    Routine Corner();
    Routine Penalty();

    /// Holds the stick in a direction for a number of seconds.
    Routine Push(Vec2 direction, float seconds);
    Routine AwaitReception(float seconds);
    Routine AwaitControl();
    Routine EndCelebration(Vec3 spot, double until);

    AbstractController& Controller() const { return *drill->Attacker().Controller(); }
    double Now() const { return GetWorld().clock.Time(); }
    template <class... Values>
    void AddResult(std::string_view pattern, const Values&... values) {
        results += Format(pattern, values...) + " ";
    }

    Ref<Drill> drill;
    std::string results;        // results of the current exercise, printed in its line
    double startTime = 0;       // when the current exercise started
    SpeedHistory speedHistory;  // measured from the footballer's positions
    Vec3 lastPosition{0};
    Vec2 stickDirection{0};
    bool isSprintHeld = false;
    bool hasControl = false;
};

const ComponentRegistration<DrillSeries> kDrillSeries;

const DrillSeries::Exercise DrillSeries::kExercises[] = {
    {"run", &DrillSeries::Run},          {"run-with-ball", &DrillSeries::RunWithBall},
    {"sprint", &DrillSeries::Sprint},    {"sprint-with-ball", &DrillSeries::SprintWithBall},
    {"turn", &DrillSeries::Turn},        {"pass", &DrillSeries::Pass},
    {"shot", &DrillSeries::Shot},        {"tackle", &DrillSeries::Tackle},
    {"slide", &DrillSeries::Slide},      {"trick-1", &DrillSeries::Trick},
    {"trick-2", &DrillSeries::Trick},    {"trick-3", &DrillSeries::Trick},
    {"trick-4", &DrillSeries::Trick},    {"celebrate", &DrillSeries::Celebrate},
    {"throw-in", &DrillSeries::ThrowIn}, {"corner", &DrillSeries::Corner},
    {"penalty", &DrillSeries::Penalty},
};

void DrillSeries::OnStart() {
    drill = GetObject().Get<Drill>();
    SetEnabled(drill->ShouldRunTestSeries(""));
    if (IsEnabled()) StartRoutine(PerformAll());
}

/// Passes the simulated stick and sprint input to the footballer every frame, as the touch controls do.
void DrillSeries::Update() {
    const Vec3 position = drill->Attacker().Position();
    speedHistory.Add(glm::distance(position, std::exchange(lastPosition, position)) / DeltaTime());
    if (stickDirection != Vec2(0)) Controller().InputMovePlayerTo(Vec3(stickDirection, 0), true, true, {});
    Controller().UpdateSprint(isSprintHeld);
}

Routine DrillSeries::PerformAll() {
    for (const Exercise& exercise : kExercises) {
        drill->StopPlay();
        drill->PlaceFootballer(drill->Attacker(), {-80, 0, 0}, 90);
        drill->PlaceFootballer(drill->Teammate(), {-60, 0, 40}, 90);
        drill->PlaceFootballer(drill->Opponent(), {60, 0, 40}, -90);
        Controller().ResetSprintStamina();
        co_await Seconds(1.5f);
        drill->SwitchControlledPlayer(&drill->Attacker());
        results.clear();
        startTime = Now();
        co_await (this->*exercise.perform)();
        const double ended = Now();
        stickDirection = {0, 0};
        isSprintHeld = false;
        co_await AwaitControl();
        Report(
            Format("{0} {1}seconds={2:0.00} free={3}", exercise.name, results, ended - startTime, YesNo(hasControl)));
    }
    GetWorld().Quit();
}

Routine DrillSeries::Push(Vec2 direction, float seconds) {
    stickDirection = direction;
    co_await Seconds(seconds);
}

/// Waits until the footballer responds to the stick again.
Routine DrillSeries::AwaitControl() {
    constexpr float kPatience = 2.5f, kRuns = 8;
    drill->SwitchControlledPlayer(&drill->Attacker());
    const bool isInside = drill->Attacker().Position().z < 40;
    const double deadline = Now() + kPatience;
    stickDirection = {0, isInside ? 1 : -1};
    hasControl = false;
    while (!hasControl && Now() < deadline) {
        co_await NextFrame();
        hasControl = !drill->Attacker().IsLocked() && speedHistory.AverageSpeed() > kRuns &&
                     Controller().CanUpdateShotDirection();
    }
    stickDirection = {0, 0};
}

// ---- Exercises ----

Routine DrillSeries::MeasureRun(bool withBall, bool sprints) {
    if (withBall) drill->GiveBall(drill->Attacker());
    isSprintHeld = sprints;
    co_await Push({1, 0}, 3.5f);
    AddResult("speed={0:0.0}", speedHistory.AverageSpeed());
}

Routine DrillSeries::Turn() {
    constexpr float kWanted = 0, kArrived = 5;
    drill->GiveBall(drill->Attacker());
    co_await Push({1, 0}, 2);
    startTime = Now();
    const Object& body = drill->Attacker().GetObject();
    const float from = body.Heading();
    stickDirection = {0, 1};
    while (std::abs(DeltaAngle(body.Heading(), kWanted)) > kArrived && Now() < startTime + 3) co_await NextFrame();
    AddResult("angle={0:0}", std::abs(DeltaAngle(from, body.Heading())));
}

Routine DrillSeries::AwaitReception(float seconds) {
    const double deadline = Now() + seconds;
    while (!drill->Teammate().HasBall() && Now() < deadline) co_await NextFrame();
    AddResult("received={0}", YesNo(drill->Teammate().HasBall()));
}

Routine DrillSeries::Pass() {
    drill->PlaceFootballer(drill->Teammate(), {-52, 0, 14}, 180);
    drill->GiveBall(drill->Attacker());
    co_await Push({1, 0}, 0.8f);
    stickDirection = {0, 0};
    AddResult("distance={0:0}", glm::distance(drill->Attacker().Position(), drill->Teammate().Position()));
    drill->Attacker().PassBall(&drill->Teammate());
    co_await AwaitReception(5);
}

Routine DrillSeries::Shot() {
    drill->PlaceFootballer(drill->Attacker(), {62, 0, 5}, 90);
    drill->GiveBall(drill->Attacker());
    const int goals = drill->goalCount;
    co_await Push({1, 0}, 0.8f);
    stickDirection = {0, 0};
    drill->Attacker().ShootBall();
    const double deadline = Now() + 4;
    while (drill->goalCount == goals && Now() < deadline) co_await NextFrame();
    AddResult("goal={0}", YesNo(drill->goalCount > goals));
}

Routine DrillSeries::Tackle() {
    drill->PlaceFootballer(drill->Opponent(), {-68, 0, 0}, -90);
    drill->GiveBall(drill->Opponent());
    co_await Seconds(0.5f);
    const double deadline = Now() + 4;
    SoccerPlayer& opponent = drill->Opponent();
    while (!drill->Attacker().HasBall() && Now() < deadline) {
        const bool mayPress = !drill->Attacker().IsFocusing() && opponent.HasBall() && Controller().CanTackle();
        if (mayPress) drill->Attacker().SetFocusTarget(&opponent, true);  // as if the button were held
        co_await NextFrame();
    }
    AddResult("won={0}", YesNo(drill->Attacker().HasBall()));
}

Routine DrillSeries::Slide() {
    drill->PlaceFootballer(drill->Opponent(), {-61, 0, 0}, -90);
    drill->GiveBall(drill->Opponent());
    co_await Push({1, 0}, 0.8f);
    drill->Attacker().TacklePlayer(true);
    co_await Seconds(1);
    AddResult("won={0}", YesNo(!drill->Opponent().HasBall()));
}

Routine DrillSeries::Trick() {
    drill->GiveBall(drill->Attacker());
    co_await Push({1, 0}, 1.5f);
    drill->Attacker().SpecialMove();
    const double deadline = Now() + 3;
    while (Controller().IsSpecialMove() && Now() < deadline) co_await NextFrame();
    AddResult("kept={0}", YesNo(drill->Attacker().HasBall()));
}

Routine DrillSeries::Celebrate() {
    constexpr Vec3 kSpot{-60, 0, 20};
    const int before = drill->celebrationCount;
    Controller().CelebrateRun(kSpot);
    const double deadline = Now() + 8;
    if (drill->Attacker().generation != int(PlayerGeneration::Third)) co_await EndCelebration(kSpot, deadline);
    while (drill->celebrationCount == before && Now() < deadline) co_await NextFrame();
    AddResult("ended={0}", YesNo(drill->celebrationCount > before));
}

/// Waits until the footballer has reached `spot`, then makes him celebrate for 3 s. Gives up at the game time `until`.
/// Only needed for legacy footballers, whose animations don't end the celebration themselves.
Routine DrillSeries::EndCelebration(Vec3 spot, double until) {
    constexpr float kNear = 5;
    const auto isThere = [&] {
        return glm::distance(drill->Attacker().Position(), spot) < kNear && !Controller().IsMoving();
    };
    while (!isThere() && Now() < until) co_await NextFrame();
    if (!isThere()) co_return;
    Controller().Celebrate(true, true, 0);
    co_await Seconds(3);
    drill->CelebrationFinished(&drill->Attacker(), 0);
}

Routine DrillSeries::ThrowIn() {
    drill->SetUpThrowIn();
    co_await Seconds(1);
    drill->Attacker().ThrowBall(&drill->Teammate());
    co_await AwaitReception(4);
}

Routine DrillSeries::Corner() {
    drill->SetUpCorner();
    co_await Seconds(1);
    drill->Attacker().SetShotPower(0.5f);
    drill->Attacker().ShootBall(drill->Teammate().Position());
    co_await AwaitReception(6);
}

Routine DrillSeries::Penalty() {
    const int goals = drill->goalCount;
    drill->SetUpPenalty();
    co_await Seconds(1);
    drill->Attacker().ShootBall(0.65f);
    const double deadline = Now() + 5;
    while (drill->goalCount == goals && Now() < deadline) co_await NextFrame();
    AddResult("goal={0}", YesNo(drill->goalCount > goals));
}

}  // namespace

}  // namespace Corvane::KeldarFootball
