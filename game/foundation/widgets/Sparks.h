#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Streaks of light that fly away from the centre of the rectangle, all at once or one after the other.
class Sparks : public Graphic {
public:
    static void Describe(Type<Sparks>& type);

    void Burst() { Begin(false); }
    void Stream() { Begin(true); }
    /// Stops emitting sparks. Those in the air fly to their end.
    void Stop() { stopTime = std::min(stopTime, time); }

    void LateUpdate() override;
    void Paint(PaintList& list, Color tint) const override;

private:
    static constexpr float kNever = 1e9f;
    void Begin(bool asStream);
    /// The elapsed share of a spark's life, or empty while it isn't flying.
    std::optional<float> FlightProgress(int spark) const;

    int sparks = 24;
    float life = 0.6f;            ///< in seconds
    float start = 0, reach = 90;  ///< distance from the centre, in layout units
    float size = 9;               ///< width of the largest spark, in layout units
    std::vector<Color> colors{{}};
    bool isStream = false;
    float time = kNever, stopTime = 0;  // in seconds since the start
};

}  // namespace Corvane::KeldarFootball
