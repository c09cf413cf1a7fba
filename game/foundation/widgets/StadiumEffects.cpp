#include "game/foundation/widgets/StadiumEffects.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<Particles> kParticles;
const ComponentRegistration<FlashParticle> kFlashParticle;
constexpr Vec2 kDelayRange{0.5f, 3};  // random delay before each effect, in seconds
}  // namespace

void Particles::Describe(Type<Particles>& type) {
    type.Fields<&Particles::type, &Particles::leftSide>();
    type.Action("Play", &Particles::Play);
    type.Action("Stop", &Particles::Stop);
}

void Particles::OnCreate() {
    ps = GetObject().Get<Emitter>();
    if (ps) ps->finished.Subscribe<&Particles::OnEmitterFinished>(this);
}

void Particles::Setup(Color leftSmokeColor, Color rightSmokeColor) {
    Color side = leftSide ? leftSmokeColor : rightSmokeColor;
    side.a = 1;
    if (type == CrowdParticleType::Konfety && ps) ps->randomTints = {side};
    SetSmokeColor(side, {0.5f, 0.5f, 0.5f, 1});
}

void Particles::SetSmokeColor(Color colorFrom, Color colorTo) {
    if (type != CrowdParticleType::Smoke || !ps) return;
    const auto makeStop = [&](float time, float alpha) {
        Color color = Lerp(colorFrom, colorTo, time);
        color.a = alpha;
        return Gradient::Stop{time, color};
    };
    // The smoke fades in, because the ground would cut off the lower half of new particles in a straight line.
    ps->colors.stops = {makeStop(0, 0), makeStop(0.12f, 1), makeStop(0.5f, 0.8f), makeStop(1, 0)};
}

void Particles::Play() {
    isStopped = false;
    if (!ps) return;
    if (type != CrowdParticleType::Smoke) ps->delay = GetWorld().visualRandom.Range(kDelayRange.x, kDelayRange.y);
    ps->Play();
}

void Particles::OnEmitterFinished() {
    if (!isStopped) Play();
}

void Particles::Stop() {
    isStopped = true;
    if (!ps) return;
    if (type == CrowdParticleType::Smoke) ps->Clear();
    ps->Stop();
}

void FlashParticle::Describe(Type<FlashParticle>&) {}

void FlashParticle::OnStart() {
    ps = GetObject().Get<Emitter>();
    if (!ps) return;
    ps->finished.Subscribe<&FlashParticle::FlashAtRandomPosition>(this);
    FlashAtRandomPosition();
}

void FlashParticle::FlashAtRandomPosition() {
    const Object* parent = GetObject().Parent();
    const Vec2 half = parent && parent->GetLayoutRect() ? parent->GetLayoutRect()->Size() * 0.5f : Vec2(0);
    Random& random = GetWorld().visualRandom;
    ps->delay = random.Range(kDelayRange.x, kDelayRange.y);
    const bool isRight = random.Range(0, 2) == 1;
    const float x = random.Range(half.x - 3 * half.x / kWidthDivisor, half.x);
    const float y = isRight ? random.Range(-half.y / 6, half.y / 8) : random.Range(-half.y / 4, half.y / 6);
    GetObject().SetLocalPosition({isRight ? x : -x, y, 0});
    ps->Play();
}

}  // namespace Corvane::KeldarFootball
