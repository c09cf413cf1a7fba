// Automated runs. "ai-test/play" plays for a while, and reports everybody's position. "ai-test/replay" does the same
// with a replay in between. "ai-test/steer" controls the carrier with the keyboard, and runs ahead.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "engine/device/Input.h"
#include "game/debug/pitches/AiTest.h"
#include "game/debug/pitches/ReplayManagerAiTest.h"
#include "game/foundation/basics/UpdateOrder.h"
#include "game/legacy/control/SpeedHistory.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

namespace {

class AiTestSeries : public Component {
public:
    static void Describe(Type<AiTestSeries>& type) {
        type.Fields<&AiTestSeries::game, &AiTestSeries::replay>();
        type.SetLateUpdateOrder(LateUpdateOrder::kReplay + 1);
    }

    void OnStart() override {
        constexpr std::string_view kNames[] = {"", "first", "play", "replay", "steer"};
        const std::string& detail = GetObject().GetScene()->options;
        if (!std::ranges::count(kNames, detail)) RejectScene(GetWorld(), "there is no AI test \"" + detail + "\"");
        showsReplay = detail == "replay";
        SetEnabled(showsReplay || detail == "play");
        if (IsEnabled()) GetWorld().GetService<DefaultRunTime>().seconds = 0;
    }

    void LateUpdate() override {
        if (!game->IsReady()) return;
        if (GetWorld().IsFrozen()) return ControlReplay();
        game->StartPlay();
        if (++playedFrames == kFrames / 2 && showsReplay) replay->ReplayMode(true);
        if (playedFrames == kFrames) Finish();
    }

private:
    static constexpr int kFrames = 20 * 60, kReplayFrames = 5 * 60;

    void ControlReplay() {
        if (!replay->ReplayActive()) return;
        if (shownFrames == 0) {
            replay->ChangeReplayFrame(float(replay->ReplayableFrameCount() - kReplayFrames));
            replay->ToggleAutoPlay();
        }
        if (++shownFrames == kReplayFrames) replay->ReplayMode(false);
    }

    void Finish() {
        const auto print = [](std::string_view name, Vec3 position) {
            Report(Format("place who={0} x={1:0.00} z={2:0.00}", name, position.x, position.z));
        };
        for (const Team* team : {&game->TeamA(), &game->TeamB()}) {
            const std::string_view name = team->teamSide == TeamSide::Home ? "home" : "away";
            for (int number = 0; number < int(team->Players().size()); ++number) {
                print(Format("{0}-{1}", name, number + 1), team->Players()[size_t(number)]->Position());
            }
        }
        print("ball", BallController::Instance()->Position());
        GetWorld().Quit();
        SetEnabled(false);
    }

    Ref<AI::v2::AiTest> game;
    Ref<ReplayManagerAiTest> replay;
    bool showsReplay = false;
    int playedFrames = 0, shownFrames = 0;
};

const ComponentRegistration<AiTestSeries> kAiTestSeries;

class SteeringSeries : public Component {
public:
    static void Describe(Type<SteeringSeries>& type) { type.Fields<&SteeringSeries::game>(); }

    void OnStart() override {
        if (GetObject().GetScene()->options != "steer" || GetWorld().hasWindow) return;
        GetWorld().GetService<DefaultRunTime>().seconds = 0;
        StartRoutine(Run());
    }

private:
    void Press(Key key) { GetWorld().GetService<Input>().QueueEvents({.keys = {{key, true}}}); }

    Routine Run() {
        constexpr double kRunTime = 2.5;
        co_await Until([this] { return game->IsReady(); });
        Press(Key::Tab);
        Press(Key::Space);
        const BallController& ball = *BallController::Instance();
        co_await Until([&] { return ball.HasOwner() && ball.Owner() == game->controlledPlayer && game->IsPlaying(); });
        Press(Key::Right);
        SpeedHistory speeds;
        const Clock& clock = GetWorld().clock;
        const double end = clock.Time() + kRunTime;
        for (Vec3 last = ball.Owner()->Position(); clock.Time() < end;) {
            co_await NextFrame();
            const Vec3 position = game->controlledPlayer->Position();
            speeds.Add(glm::distance(position, std::exchange(last, position)) / DeltaTime());
        }
        Report(Format("steered speed={0:0.0}", speeds.AverageSpeed()));
        GetWorld().Quit();
    }

    Ref<AI::v2::AiTest> game;
};

const ComponentRegistration<SteeringSeries> kSteeringSeries;

}  // namespace

}  // namespace Corvane::KeldarFootball
