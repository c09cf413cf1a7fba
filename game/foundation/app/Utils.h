#pragma once

#include "engine/base/Format.h"
#include "engine/ui/Tags.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball::Utils {

// ---- Random ----

/// A random number of goals for one team in a simulated penalty shoot-out.
int RandomPenaltyScore();
/// A random yaw and elevation, in degrees, for a penalty taken by the AI. If `miss` is true, the shot can miss the
/// goal.
Vec2 RandomPenaltyShootingAngle(bool miss);
/// Shuffles the first `count` elements, or all of them if `count` is 0 or less.
template <class T>
void Reshuffle(std::span<T> elements, int count = 0) {
    World::Get().random.Shuffle(
        elements.first(count <= 0 ? elements.size() : std::min(size_t(count), elements.size())));
}

// ---- Time ----

/// Formats a time as minutes and seconds, such as "03:59". The last overload also includes the hours, as in "01:03:59".
std::string FormatTime(float seconds);
std::string FormatTime(float seconds, int& minutes, int& remainingSeconds);
std::string FormatTime(int hours, int minutes, int seconds);
/// The local time in seconds since 1970.
double TimeInSeconds();

// ---- Bookkeeping for ads and the rating prompt ----

void HandleAdShowResult();
void AfterRewardedAdComplete(int contentType);
void HandleRateDialog();

/// Converts camera-relative input (`x` is right, `y` is forward) to a direction on the ground.
Vec3 CamTransform(const Object& camera, float x, float y);

template <class T>
std::string WhiteBold(const T& value) {
    return Format(Core::WhiteBoldRichText, EscapeTags(Format("{0}", value)));
}

}  // namespace Corvane::KeldarFootball::Utils
