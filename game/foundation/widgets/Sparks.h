#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Emits sparks that fly outwards from the centre of the rectangle, either in a single burst or in a continuous stream.
class Sparks : public Graphic {
public:
    static void Describe(Type<Sparks>& type);

    void Burst() { Begin(false); }
    void Stream() { Begin(true); }
    /// Stops emitting new sparks. Sparks that are already flying continue to the end.
    void Stop() { stopTime = std::min(stopTime, time); }

    void LateUpdate() override;
    void Paint(PaintList& list, Color tint) const override;

private:
    static constexpr float kNever = 1e9f;
    void Begin(bool continuously);
    /// The elapsed fraction of a spark's lifetime, or std::nullopt if the spark isn't flying.
    std::optional<float> FlightProgress(int sparkIndex) const;

    int sparks = 24;
    float lifetime = 0.6f;                      ///< lifetime of a spark, in seconds
    float startDistance = 0, endDistance = 90;  ///< distance from the centre, in layout units
    float size = 9;                             ///< width of the largest spark, in layout units
    std::vector<Color> colors{{}};
    bool isStream = false;
    float time = kNever, stopTime = 0;  // in seconds since the start
};

}  // namespace Corvane::KeldarFootball
