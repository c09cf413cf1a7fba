#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Emits sparks that fly outwards from the centre of the rectangle, either in a single burst or in a continuous stream.
class Sparks : public Graphic {
public:
    static void Describe(Type<Sparks>& type);

    void EmitBurst() { StartEmitting(false); }
    void EmitContinuously() { StartEmitting(true); }
    /// Stops emitting new sparks. Sparks that are already flying continue to the end.
    void Stop() { stopTime = std::min(stopTime, elapsedTime); }

    void LateUpdate() override;
    void Paint(DrawList& list, Color tint) const override;

private:
    static constexpr float kInfiniteTime = 1e9f;
    void StartEmitting(bool continuously);
    /// The elapsed fraction of a spark's lifetime, or std::nullopt if the spark isn't flying.
    std::optional<float> FlightProgress(int sparkIndex) const;

    int sparkCount = 24;
    float lifetime = 0.6f;                      ///< lifetime of a spark, in seconds
    float startDistance = 0, endDistance = 90;  ///< distance from the centre, in layout units
    float size = 9;                             ///< width of the largest spark, in layout units
    std::vector<Color> colors{{}};
    bool isContinuousStream = false;
    float elapsedTime = kInfiniteTime, stopTime = 0;  // in seconds since the start
};

}  // namespace Corvane::KeldarFootball
