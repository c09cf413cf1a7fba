// A headless run of "touch/penalties". Reports how many penalties are scored for each aim and control scheme, and how
// many the AI scores against random dives.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/bots/MatchTouches.h"
#include "game/debug/bots/TurnArrow.h"
#include "game/debug/pitches/Crossing.h"
#include "game/debug/pitches/TouchPracticePitch.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/stadium/Stadium.h"

namespace Corvane::KeldarFootball {

namespace {

class PenaltySeries : public Component {
public:
    static void Describe(Engine::Type<PenaltySeries>&) {}
    void OnStart() override;

private:
    Routine RunAll();
    /// Takes penalties with the buttons, alternating between both sides of the goal. Half of them have low power. `aim`
    /// is yaw and elevation in degrees.
    Routine TakeByButtons(Vec2 aim);
    /// Takes penalties with swipes. `aim.x` is the horizontal distance from the centre of the goal, and `aim.y` is the
    /// height, both in world units.
    Routine TakeBySwipes(Vec2 aim);
    Routine TakeByAI();
    /// Waits until a penalty at the goal on `side` is over, and records whether it was scored. Shots off target aren't
    /// counted.
    Routine Watch(FieldSide side);
    void PrintResult(std::string_view by, std::string_view scheme, const std::string& aim);

    SimulatedTouches touches{*this};
    Ref<TouchPracticePitch> pitch;
    int tries = 0, goals = 0;
};

const ComponentRegistration<PenaltySeries> kPenaltySeries;
constexpr int kKicks = 20;  // number of kicks for each aim

void PenaltySeries::OnStart() {
    pitch = GetObject().Get<TouchPracticePitch>();
    if (pitch->ShouldRunTestSeries("penalties")) StartRoutine(RunAll());
}

Routine PenaltySeries::RunAll() {
    StoredSettings::ToggleSwipe(false);
    for (const float aside : {0, 4, 8, 10, 12, 14, 16}) {
        for (const float up : {8, 12, 15, 17}) co_await TakeByButtons({aside, up});
    }
    co_await TakeByAI();
    StoredSettings::ToggleSwipe(true);
    for (const float aside : {-5, 0, 5}) {
        for (const float up : {1.0f, 2.5f, 4.0f}) co_await TakeBySwipes({aside, up});
    }
    GetWorld().Quit();
}

Routine PenaltySeries::TakeByButtons(Vec2 aim) {
    constexpr float kFull = 1 / 1.5f, kWeak = 0.4f, kStrong = 0.8f;  // in seconds; as fractions of the power bar
    for (int kick = 0; kick < kKicks; ++kick) {
        pitch->StartExercise(TouchExercise::Penalty);
        co_await Seconds(1);
        co_await TurnArrow(touches, {kick % 2 == 0 ? aim.x : -aim.x, aim.y});
        co_await touches.Hold("Controls/Shoot", kFull * (kick < kKicks / 2 ? kWeak : kStrong), 1);
        co_await Watch(FieldSide::Right);
    }
    PrintResult("human", "buttons", Format("{0},{1}", aim.x, aim.y));
}

Routine PenaltySeries::TakeBySwipes(Vec2 aim) {
    constexpr float kSwipe = 0.25f, kLine = 100;
    for (int kick = 0; kick < kKicks; ++kick) {
        pitch->StartExercise(TouchExercise::Penalty);
        co_await Seconds(1);
        co_await touches.Swipe(BallController::Instance()->Position(), Vec3(kLine, aim.y, aim.x), kSwipe, 1);
        co_await Watch(FieldSide::Right);
    }
    PrintResult("human", "swipes", Format("{0},{1}", aim.x, aim.y));
}

Routine PenaltySeries::TakeByAI() {
    constexpr int kAttempts = 60;
    while (tries < kAttempts) {
        pitch->StartExercise(TouchExercise::OpponentPenalty);
        const bool isLeft = GetWorld().random.Range(0, 2) == 0;
        co_await AwaitRunUp(*GameBase::Instance());
        co_await touches.Tap(isLeft ? "Controls/DiveLeft" : "Controls/DiveRight", 1);
        co_await Watch(FieldSide::Left);
    }
    PrintResult("computer", "buttons", "-");
}

Routine PenaltySeries::Watch(FieldSide side) {
    constexpr float kLongestRunUp = 3, kLongestFlight = 3;
    const BallController& ball = *BallController::Instance();
    const Branka& goal = *Stadium::Instance()->GetBranka(side);
    for (float seconds = 0; ball.HasOwner() && seconds < kLongestRunUp; seconds += DeltaTime()) co_await NextFrame();
    const bool isOnTarget = IsInGoalMouth(goal, PredictGoalLineCrossing(goal));
    for (float seconds = 0;
         seconds < kLongestFlight && pitch->goalCount + pitch->outOfPlayCount == 0 && !ball.HasOwner();
         seconds += DeltaTime()) {
        co_await NextFrame();
    }
    tries += isOnTarget || pitch->goalCount > 0;
    goals += pitch->goalCount;
}

void PenaltySeries::PrintResult(std::string_view by, std::string_view scheme, const std::string& aim) {
    Report(Format("penalty by={0} scheme={1} place={2} tries={3} goals={4}", by, scheme, aim, tries, goals));
    tries = goals = 0;
}

}  // namespace

}  // namespace Corvane::KeldarFootball
