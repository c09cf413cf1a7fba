#pragma once

#include "engine/draw/Effects.h"
#include "engine/scene/LayoutRect.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class CrowdParticleType { Smoke, Konfety, Flash };

/// A repeated particle effect in the crowd: smoke or confetti in the colours of the fans' team, or camera flashes.
class Particles : public Component {
public:
    static void Describe(Type<Particles>& type);
    CrowdParticleType type = CrowdParticleType::Smoke;
    bool leftSide = true;

    void Setup(Color leftSmokeColor, Color rightSmokeColor);
    void Play();
    void Stop();
    void SetSmokeColor(Color colorFrom, Color colorTo);

    void OnCreate() override;

private:
    void OnEmitterFinished();
    Ref<Emitter> ps;
    bool isStopped = false;
};

/// Shows camera flashes at random positions near the left and right edges of its parent's rectangle.
class FlashParticle : public Component {
public:
    static void Describe(Type<FlashParticle>& type);
    void OnStart() override;

private:
    void FlashAtRandomPosition();
    Ref<Emitter> ps;
    static constexpr float kWidthDivisor = 16;
};

}  // namespace Corvane::KeldarFootball
