#include "game/match/crew/DisplayTimer.h"

#include "engine/device/Input.h"

namespace Corvane::KeldarFootball {

void DisplayTimer::Begin(const World& world) {
    if (std::exchange(isUp, true)) return;
    at = world.clock.Time();
    since = world.clock.RealTime();
    DisplayRecord::began.Raise(what);
}

void DisplayTimer::End(const World& world, bool byTap, std::string details) {
    if (!isUp) return;
    const double seconds = Seconds(world);
    isUp = false;
    DisplayRecord::ended.Raise(
        {.what = what, .at = at, .seconds = seconds, .byTap = byTap, .details = std::move(details)});
}

bool DisplayTimer::IsTapped(World& world) {
    const Input& input = world.Use<Input>();
    const auto hasBegun = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
    return input.ButtonWentDown("Pass") || input.ButtonWentDown("Shoot") || input.BackPressed() ||
           std::ranges::any_of(input.Touches(), hasBegun);
}

}  // namespace Corvane::KeldarFootball
