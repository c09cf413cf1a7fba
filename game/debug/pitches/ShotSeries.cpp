// A headless run of "shots". Takes a fixed grid of shots, prints a line for each, and counts the goals among those on
// target.

#include "engine/app/App.h"
#include "engine/base/EnumName.h"
#include "engine/base/Format.h"
#include "game/debug/pitches/ShootingGallery.h"

namespace Corvane::KeldarFootball {

namespace {

class ShotSeries : public Component {
public:
    static void Describe(Type<ShotSeries>&) {}
    void OnStart() override;

private:
    Routine RunAll();
    void RecordShot(const Shot& shot);

    struct Tally {
        int shots = 0, goals = 0;
    };
    Ref<ShootingGallery> gallery;
    Tally tally;
};

const ComponentRegistration<ShotSeries> kShotSeries;

void ShotSeries::OnStart() {
    gallery = GetObject().Get<ShootingGallery>();
    if (!gallery->ShouldRunTestSeries("")) return;
    gallery->ShotEnded.Subscribe<&ShotSeries::RecordShot>(this);
    StartRoutine(RunAll());
}

Routine ShotSeries::RunAll() {
    static constexpr float kDistances[] = {12, 16, 20, 25, 30, 35, 42, 50};
    static constexpr float kAims[] = {-7.2f, -5.5f, -3.5f, -1.5f, 0, 1.5f, 3.5f, 5.5f, 7.2f};
    static constexpr float kPowers[] = {0.45f, 0.55f, 0.65f, 0.75f, 0.85f};
    for (const float distance : kDistances) {
        tally = {};
        for (const float z : kAims) {
            for (const float power : kPowers) {
                gallery->SetUpShot({100 - distance, 0, 0});
                co_await Seconds(0.3f);
                gallery->Shoot(z, power);
                co_await Until([this] { return !gallery->IsShooting(); });
                co_await Seconds(0.7f);
            }
        }
        Report(Format("distance={0} on-target={1} goals={2} share={3:0.00}", distance, tally.shots, tally.goals,
                      float(tally.goals) / float(std::max(tally.shots, 1))));
    }
    GetWorld().Quit();
}

void ShotSeries::RecordShot(const Shot& shot) {
    std::string result(EnumName(shot.result));
    result[0] = char(std::tolower(result[0]));
    Report(Format("shot distance={0:0} z={1:0.0} y={2:0.0} power={3:0.00} save=\"{4}\" result={5}", shot.distance,
                  shot.goalLineCrossing.x, shot.goalLineCrossing.y, shot.power, shot.saveAnimationName, result));
    if (!shot.isOnTarget) return;
    ++tally.shots;
    tally.goals += shot.result == ShotResult::Goal;
}

}  // namespace

}  // namespace Corvane::KeldarFootball
