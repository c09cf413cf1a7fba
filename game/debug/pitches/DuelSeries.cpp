// A headless run of "shots/duels". Runs at the goalkeeper, shoots, and reports how many shots from each distance are
// goals.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/pitches/ShootingGallery.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/contracts/AbstractController.h"
#include "game/pitch/goal/Branka.h"

namespace Corvane::KeldarFootball {

namespace {

class DuelSeries : public Component {
public:
    static void Describe(Type<DuelSeries>&) {}
    void OnStart() override;

private:
    Routine RunAll();
    /// Makes the shooter run with the ball until he is within `distance` of the goal line and can shoot, or until he
    /// loses the ball.
    Routine RunTo(float distance);
    void CountGoal(const Shot& shot) { goals += shot.result == ShotResult::Goal; }

    Ref<ShootingGallery> gallery;
    int lost = 0, goals = 0;
};

const ComponentRegistration<DuelSeries> kDuelSeries;

void DuelSeries::OnStart() {
    gallery = GetObject().Get<ShootingGallery>();
    if (!gallery->ShouldRunTestSeries("duels")) return;
    gallery->ShotEnded.Subscribe<&DuelSeries::CountGoal>(this);
    StartRoutine(RunAll());
}

Routine DuelSeries::RunAll() {
    constexpr int kAttempts = 60;
    Random& random = GetWorld().random;
    for (const float distance : {11, 13, 15, 17, 19, 21, 24, 27, 31, 35}) {
        lost = goals = 0;
        for (int i = 0; i < kAttempts; ++i) {
            co_await RunTo(distance);
            if (BallController::Instance()->Owner() == &gallery->Shooter()) {
                const float side = random.Range(0, 2) == 0 ? -1.0f : 1.0f;
                const float power = random.Range(0.6f, 0.8f);
                gallery->Shoot(side * random.Range(3.0f, 7.0f), power);
                co_await Until([this] { return !gallery->IsShooting(); });
            } else {
                ++lost;
            }
            co_await Seconds(0.7f);
        }
        Report(Format("duel distance={0:0} tries={1} lost={2} goals={3} share={4:0.00}", distance, kAttempts, lost,
                      goals, float(goals) / kAttempts));
    }
    GetWorld().Quit();
}

Routine DuelSeries::RunTo(float distance) {
    constexpr float kLongestRun = 15;
    Random& random = GetWorld().random;
    const float line = gallery->TargetGoal().GetObject().Position().x;
    gallery->SetUpShot({line - distance - random.Range(12.0f, 25.0f), 0, random.Range(-18.0f, 18.0f)});
    const Vec3 goal{line, 0, random.Range(-6.0f, 6.0f)};
    SoccerPlayer& shooter = gallery->Shooter();
    for (float seconds = 0; seconds < kLongestRun && shooter.HasBall(); seconds += DeltaTime()) {
        const bool isThere = line - shooter.Position().x <= distance;
        if (isThere && shooter.Controller()->CanShoot()) co_return;
        shooter.MovePlayerTo(goal);
        co_await NextFrame();
    }
}

}  // namespace

}  // namespace Corvane::KeldarFootball
