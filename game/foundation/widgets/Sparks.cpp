#include "game/foundation/widgets/Sparks.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Sparks> kSparks;

constexpr float kRelativeLength = 3;  // length divided by width

/// The number at index `spark` of an additive low-discrepancy sequence, from 0 to 1. These numbers look random, but are
/// evenly distributed.
float LowDiscrepancy(int spark, float step) { return std::fmod(float(spark + 1) * step, 1.0f); }

}  // namespace

void Sparks::Describe(Type<Sparks>& type) {
    type.Base<Graphic>();
    type.Fields<&Sparks::sparkCount, &Sparks::lifetime, &Sparks::startDistance, &Sparks::endDistance, &Sparks::size,
                &Sparks::colors>();
}

void Sparks::StartEmitting(bool continuously) {
    isContinuousStream = continuously;
    elapsedTime = 0;
    stopTime = kInfiniteTime;
}

void Sparks::LateUpdate() {
    if (elapsedTime < kInfiniteTime) elapsedTime += GetWorld().clock.RealDeltaTime();
}

std::optional<float> Sparks::FlightProgress(int sparkIndex) const {
    if (!isContinuousStream) return elapsedTime < lifetime ? std::optional(elapsedTime / lifetime) : std::nullopt;
    const float firstStart = lifetime * float(sparkIndex) / float(sparkCount);  // when this spark is first emitted
    const float age = std::fmod(elapsedTime - firstStart, lifetime);
    const bool hasBegun = elapsedTime >= firstStart && elapsedTime - age < stopTime;
    return hasBegun ? std::optional(age / lifetime) : std::nullopt;
}

void Sparks::Paint(DrawList& list, Color tint) const {
    if (elapsedTime > stopTime + lifetime || (!isContinuousStream && elapsedTime >= lifetime)) return;
    QuadBatch& quads = list.AddBatch(QuadBatch::Kind::Panel);
    quads.panelStyle = {.radius = size};
    quads.panelSize = Vec2(size * kRelativeLength, size);
    const Vec2 center = GetObject().GetLayoutRect()->LocalRect().Center();
    for (int i = 0; i < sparkCount; ++i) {
        const std::optional<float> age = FlightProgress(i);
        if (!age) continue;
        const float angle = 2 * kPi * LowDiscrepancy(i, 0.618f), distance = Lerp(0.4f, 1, LowDiscrepancy(i, 0.414f));
        const Vec2 along(std::cos(angle), std::sin(angle)), across(-along.y, along.x);
        const Vec2 position = center + along * Lerp(startDistance, endDistance * distance, 1 - (1 - *age) * (1 - *age));
        const float scale = (1 - *age) * Lerp(0.5f, 1, LowDiscrepancy(i, 0.732f));
        const Color sparkColor = colors[size_t(i) % colors.size()];
        AddPanel(quads, position, quads.panelSize * 0.5f, along * scale, across * scale, sparkColor * color * tint);
    }
}

}  // namespace Corvane::KeldarFootball
