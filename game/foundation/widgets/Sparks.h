#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Emits sparks that fly outwards from the centre of the rectangle, either all at once or in a stream.
class Sparks : public Graphic {
public:
    static void Describe(Type<Sparks>& type);

    void Burst() { Begin(false); }
    void Stream() { Begin(true); }
    /// Stops emitting sparks. Those already in flight continue to the end.
    void Stop() { stopTime = std::min(stopTime, time); }

    void LateUpdate() override;
    void Paint(PaintList& list, Color tint) const override;

private:
    static constexpr float kNever = 1e9f;
    void Begin(bool asStream);
    /// The elapsed fraction of a spark's lifetime. Empty if it isn't in flight.
    std::optional<float> FlightProgress(int spark) const;

    int sparks = 24;
    float lifetime = 0.6f;                      ///< lifetime of a spark, in seconds
    float startDistance = 0, endDistance = 90;  ///< distance from the centre, in layout units
    float size = 9;                             ///< width of the largest spark, in layout units
    std::vector<Color> colors{{}};
    bool isStream = false;
    float time = kNever, stopTime = 0;  // in seconds since the start
};

}  // namespace Corvane::KeldarFootball
