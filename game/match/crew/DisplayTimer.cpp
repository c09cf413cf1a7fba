#include "game/match/crew/DisplayTimer.h"

#include "engine/device/Input.h"

namespace Corvane::KeldarFootball {

void DisplayTimer::Begin(const World& world) {
    if (std::exchange(isRunning, true)) return;
    startTime = world.clock.Time();
    realStartTime = world.clock.RealTime();
    DisplayRecord::Appeared.Raise(elementName);
}

void DisplayTimer::End(const World& world, bool wasDismissedByPlayer, std::string details) {
    if (!isRunning) return;
    const double seconds = ElapsedSeconds(world);
    isRunning = false;
    DisplayRecord::Disappeared.Raise({.name = elementName,
                                      .startTime = startTime,
                                      .duration = seconds,
                                      .wasDismissedByPlayer = wasDismissedByPlayer,
                                      .details = std::move(details)});
}

bool DisplayTimer::WasInputPressedThisFrame(World& world) {
    const Input& input = world.GetService<Input>();
    const auto hasBegun = [](const Touch& touch) { return touch.phase == TouchPhase::Began; };
    return input.WasButtonPressed("Pass") || input.WasButtonPressed("Shoot") || input.WasBackPressed() ||
           std::ranges::any_of(input.Touches(), hasBegun);
}

}  // namespace Corvane::KeldarFootball
