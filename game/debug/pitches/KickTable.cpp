// In headless runs, performs kicks of every type, and prints a line for each.

#include "engine/app/App.h"
#include "engine/base/Format.h"
#include "game/debug/pitches/KickTestPitch.h"
#include "game/debug/pitches/TrajectorySamples.h"

namespace Corvane::KeldarFootball {

namespace {

/// A set of test kicks of one type from one position, with one kick for each combination of elevation and power.
struct KickGrid {
    size_t kind;
    Vec3 from;
    float yaw;
    std::vector<float> elevations;
    std::vector<float> powers;
};

/// The kicks to perform. Passes go along the diagonal of the pitch, which has room for the longest ones.
const std::vector<KickGrid>& KickGrids() {
    static const std::vector<KickGrid> table = {
        {0, {-98, 0, -58}, 59.4f, {0, 5, 10, 15, 20, 25, 30, 35, 40, 45}, {0, 0.25f, 0.5f, 0.75f, 1}},
        {1, {75, 0, 0}, 90, {3, 8, 15, 25}, {0, 0.5f, 0.8f, 1}},
        {2, {0, 0, -60}, 0, {20, 30, 40}, {0, 0.5f, 1}},
    };
    return table;
}

}  // namespace

Routine KickTestPitch::RunKickSeries() {
    for (const KickGrid& grid : KickGrids()) {
        for (const float elevation : grid.elevations) {
            for (const float power : grid.powers) {
                co_await KickAndWait({&kKickPresets[grid.kind], grid.from, grid.yaw, elevation, power});
                ReportKick();
            }
        }
    }
}

/// Plays passes whose elevation and power lie between the rows of the ball's trajectory table, to test the
/// interpolation.
Routine KickTestPitch::RunSampledPassSeries() {
    const KickGrid& passes = KickGrids().front();
    for (const float elevation : {2, 12, 22, 32, 42}) {
        for (const float power : {0.15f, 0.35f, 0.5f, 0.75f, 0.95f}) {
            co_await KickAndWait({&kKickPresets[passes.kind], passes.from, passes.yaw, elevation, power});
            Report(Format("sample elevation={0:0} power={1:0} table={2:0.0} flown={3:0.0}", elevation, power * 100,
                          TrajectorySamples(*ball, elevation, power).Distance(),
                          glm::distance(Flat(ball->Position()), Flat(kick.ballPosition))));
        }
    }
}

Routine KickTestPitch::KickAndWait(const KickSettings& newKick) {
    kick = newKick;
    KickBall();
    co_await Until([this] { return IsKickOver(); });
}

void KickTestPitch::ReportKick() const {
    std::string line =
        Format("kick kind={0} elevation={1:0} power={2:0} bounce={3:0.0} time={4:0.0} peak={5:0.0}", kick.preset->name,
               kick.elevation, kick.power * 100, outcome.bounceDistance, outcome.bounceTime, outcome.peakHeight);
    line += Format(" stop={0:0.0} at={1:0.0}", glm::distance(Flat(ball->Position()), Flat(kick.ballPosition)),
                   outcome.flightTime);
    if (!outcome.exitEvent.empty()) line += Format(" event={0}", outcome.exitEvent);
    Report(line);
}

}  // namespace Corvane::KeldarFootball
