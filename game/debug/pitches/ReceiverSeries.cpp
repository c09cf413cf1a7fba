// A headless run of "touch/receiver". Measures whether the receiver of a pass follows the stick when it is pulled
// sideways before the ball arrives, and whether he still gets the ball.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "game/debug/pitches/TouchPracticePitch.h"
#include "game/foundation/saves/StoredSettings.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {

constexpr Vec2 kStick{240, 220}, kPass{1535, 156};  // positions on a screen of 1920 by 1080 pixels
constexpr int kTries = 36;

class ReceiverSeries : public Component {
public:
    static void Describe(Engine::Type<ReceiverSeries>&) {}
    void OnStart() override;

private:
    Routine PlayAll();
    Routine Play(int number, bool pullsAside);
    Routine Pass(Vec2 direction, float distance);
    /// Holds the stick in a direction for one frame. If `pass` is set, also touches the Pass button, in the given phase
    /// of the touch.
    void Touch(Vec2 direction, std::optional<TouchPhase> pass = {});

    Ref<TouchPracticePitch> pitch;
    bool isStickDown = false;
    int receivedCount = 0;
    std::vector<float> reactionTimes;  // seconds until the receiver reacted
};

const ComponentRegistration<ReceiverSeries> kReceiverSeries;

void ReceiverSeries::OnStart() {
    pitch = GetObject().Get<TouchPracticePitch>();
    if (!pitch->ShouldRunTestSeries("receiver")) return;
    StoredSettings::ToggleSwipe(false);
    StartRoutine(PlayAll());
}

Routine ReceiverSeries::PlayAll() {
    for (const bool pullsAside : {false, true}) {
        receivedCount = 0;
        reactionTimes.clear();
        for (int i = 0; i < kTries; ++i) co_await Play(i, pullsAside);
        std::ranges::sort(reactionTimes);
        Report(Format("receiver stick={0} tries={1} arrived={2} heard={3} seconds={4:0.0}",
                      pullsAside ? "aside" : "held", kTries, receivedCount, int(reactionTimes.size()),
                      reactionTimes.empty() ? 0.0f : reactionTimes[reactionTimes.size() / 2]));
    }
    GetWorld().Quit();
}

void ReceiverSeries::Touch(Vec2 direction, std::optional<TouchPhase> pass) {
    constexpr float kFullPush = 85;
    InputEvents events;
    events.touches.push_back({1, isStickDown ? TouchPhase::Moved : TouchPhase::Began,
                              isStickDown ? kStick + direction * kFullPush : kStick});
    isStickDown = true;
    if (pass) events.touches.push_back({0, *pass, kPass});
    GetWorld().GetService<Input>().QueueEvents(events);
}

/// Runs towards the teammate, and then holds Pass until the power is right for a pass over `distance`.
Routine ReceiverSeries::Pass(Vec2 direction, float distance) {
    constexpr float kShortest = 8, kLongest = 80, kFullBar = 0.7f;
    constexpr int kRunUp = 30, kPatience = 120;
    for (int i = 0; i < kRunUp; ++i) {
        Touch(direction);
        co_await NextFrame();
    }
    const int frames = std::max(2, int(60 * kFullBar * (distance - kShortest) / (kLongest - kShortest)));
    for (int i = 0; i <= frames; ++i) {
        Touch(direction, i == 0 ? TouchPhase::Began : i == frames ? TouchPhase::Ended : TouchPhase::Moved);
        co_await NextFrame();
    }
    for (int i = 0; i < kPatience && BallController::Instance()->HasOwner(); ++i) {
        Touch(direction);
        co_await NextFrame();
    }
}

Routine ReceiverSeries::Play(int number, bool pullsAside) {
    constexpr float kSettling = 1, kPatience = 6, kReactionDistance = 2;
    constexpr int kDirections = 12;
    static constexpr float kDistances[] = {18, 26, 34};
    pitch->StartExercise(TouchExercise::OpenPlay);
    const Vec3 ahead = DirectionFromYaw(float(number % kDirections) * 360 / kDirections);
    const float distance = kDistances[number / kDirections];
    float parkingZ = 60;
    for (const Ref<SoccerPlayer>& player : pitch->AwayPlayers()) player->SetPosition(Vec3(95, 0, parkingZ -= 10));
    for (size_t i = 3; i < pitch->HomePlayers().size(); ++i)
        pitch->HomePlayers()[i]->SetPosition(Vec3(-90, 0, parkingZ -= 10));
    SoccerPlayer& teammate = *pitch->HomePlayers()[2];
    teammate.SetPosition(ahead * distance);
    co_await Seconds(kSettling);

    isStickDown = false;
    Vec2 stick{ahead.x, ahead.z};
    co_await Pass(stick, distance);
    if (pullsAside) stick = {stick.y, -stick.x};
    const Vec3 from = teammate.Position(), aside{stick.x, 0, stick.y};
    const BallController& ball = *BallController::Instance();
    bool hasReacted = false;
    for (float seconds = 0; seconds < kPatience && !ball.HasOwner(); seconds += DeltaTime()) {
        if (pullsAside && !hasReacted && glm::dot(teammate.Position() - from, aside) >= kReactionDistance) {
            hasReacted = true;
            reactionTimes.push_back(seconds);
        }
        Touch(stick);
        co_await NextFrame();
    }
    receivedCount += ball.Owner() == &teammate;
    GetWorld().GetService<Input>().QueueEvents({.touches = {{1, TouchPhase::Ended, kStick}}});
    co_await NextFrame();
}

}  // namespace

}  // namespace Corvane::KeldarFootball
