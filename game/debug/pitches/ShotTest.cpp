// "drill/measure" passes the ball to points at increasing distances, and measures every pass.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/pitches/Drill.h"
#include "game/pitch/ball/BallController.h"

namespace Corvane::KeldarFootball {

namespace {

struct ShotDataSO {
    struct ShotData {
        float dist = 0;  ///< distance from the kick to where the ball was measured
        float time = 0;  ///< seconds since the pass was requested
        float maxY = 0;  ///< maximum height of the ball
    };
    std::vector<ShotData> shotData;
    void AddData(float dist, float time, float maxY) { shotData.push_back({dist, time, maxY}); }
};

class ShotTest : public Component {
public:
    static void Describe(Type<ShotTest>&) {}

    void OnStart() override {
        if (GetObject().GetScene()->options != "measure") return;
        drill = GetObject().Get<Drill>();
        GetWorld().GetService<DefaultRunTime>().seconds = 0;
        StartRoutine(SampleShots());
    }

private:
    static constexpr float kShortest = 3, kLongest = 101, kStep = 1;

    Routine SampleShots() {
        for (float distance = kShortest; distance <= kLongest; distance += kStep) {
            co_await SingleShot(distance);
            const ShotDataSO::ShotData& shot = data.shotData.back();
            Report(Format("measured distance={0:0.0} time={1:0.00} peak={2:0.0}", shot.dist, shot.time, shot.maxY));
        }
        if (!GetWorld().hasWindow) GetWorld().Quit();
    }

    /// Plays a pass over `distance`, and records its actual length, duration and peak height.
    Routine SingleShot(float distance) {
        constexpr float kBeforeHisGoal = -90;
        BallController& ball = *BallController::Instance();
        drill->StopPlay();
        drill->PlaceFootballer(drill->Attacker(), {kBeforeHisGoal, 0, 0}, 90);
        drill->GiveBall(drill->Attacker());
        co_await NextFrame();
        const Vec3 from = ball.Position();
        const double startTime = GetWorld().clock.Time();
        drill->Attacker().SetShotPower(1);
        drill->Attacker().PassBall(from + kRight * distance);
        co_await Until([&] { return ball.IsMoving(); });
        float peak = from.y;
        while (ball.IsBallMovingToTarget()) {
            co_await NextFrame();
            peak = std::max(peak, ball.Position().y);
        }
        data.AddData(glm::distance(from, ball.Position()), float(GetWorld().clock.Time() - startTime), peak);
    }

    Ref<Drill> drill;
    ShotDataSO data;
};

const ComponentRegistration<ShotTest> kShotTest;

}  // namespace

}  // namespace Corvane::KeldarFootball
