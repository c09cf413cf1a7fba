#pragma once

#include "engine/draw/Effects.h"
#include "engine/scene/Rect.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class CrowdParticleType { Smoke, Konfety, Flash };

/// Smoke, confetti or camera flashes among a crowd, in the colour of the team whose side it stands on. It plays again
/// and again until it is stopped.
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
    void PlayAgain();
    Ref<Emitter> ps;
    bool stopped = false;
};

/// A camera flash that comes again at other places near the left and right edges of the rectangle around it.
class FlashParticle : public Component {
public:
    static void Describe(Type<FlashParticle>& type);
    void OnStart() override;

private:
    void Place();
    Ref<Emitter> ps;
    static constexpr float kDivisor = 16;
};

}  // namespace Corvane::KeldarFootball
