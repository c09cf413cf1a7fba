#include "game/foundation/widgets/Effects.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<Effects> kEffects;
const ComponentRegistration<GradientButtonEffect> kGradientButtonEffect;

/// A triangle wave between two values.
float PingPong(double time, float from, float to) {
    const float range = to - from;
    return range == 0 ? from : from + (range - float(std::abs(std::fmod(time, 2.0 * range) - range)));
}

}  // namespace

void Effects::Describe(Type<Effects>& type) {
    type.Field("canvas", &Effects::mainCanvas).MarkOptional();
    type.Field("image", &Effects::image).MarkOptional();
    type.Field("animator", &Effects::animator).MarkOptional();
    type.Fields<&Effects::alphaPingPong, &Effects::alphaFrom, &Effects::alphaTo, &Effects::alphaSpeed,
                &Effects::scalePingPong, &Effects::scaleFrom, &Effects::scaleTo, &Effects::scaleSpeed,
                &Effects::rotationActive, &Effects::rotationSpeed>();
    type.Field("animation", &Effects::effectAnimation);
    type.Fields<&Effects::repeatDelayRange>();
}

void Effects::OnCreate() {
    if (!mainCanvas) mainCanvas = GetObject().GetInParents<Canvas>();
}

void Effects::OnStart() {
    if (animator) CallAnim(effectAnimation, effectAnimation != EffectAnimations::Arrow);
}

void Effects::SetAlphaLerp(float alpha, bool instant) {
    if (image) image->color.a = alpha;
    imageAlpha = alpha;
    if (instant) alphaLerpActive = false;
}

void Effects::AlphaLerp(float from, float to) {
    alphaLerpFrom = from;
    alphaLerpTo = to;
    alphaLerpTimer = 0;
    alphaLerpActive = true;
}

void Effects::SetScale(int pulses) {
    scaleTimes = pulses;
    scale = scaleUp = true;
}

void Effects::RotationLerp(int turns) {
    rotationLerpTimes = turns;
    rotationLerpTimer = 0;
}

void Effects::CallAnim(EffectAnimations effect, bool repeat) {
    static constexpr std::string_view kTriggers[] = {"", "jumping", "shaking", "arrow"};
    if (effect == EffectAnimations::None) return;
    animator->SetTrigger(kTriggers[int(effect)]);
    if (repeat) StartRoutine(StartAnim(effect, GetWorld().visualRandom.Range(repeatDelayRange.x, repeatDelayRange.y)));
}

Routine Effects::StartAnim(EffectAnimations effect, float delay) {
    co_await Seconds(delay);
    CallAnim(effect, true);
}

void Effects::LateUpdate() {
    if (mainCanvas && !mainCanvas->IsEnabled()) return;
    Object& object = GetObject();
    const Clock& clock = GetWorld().clock;
    if (rotationActive) object.SetLocalRotation(object.LocalRotation() * FromEuler(rotationSpeed));
    if (rotationLerpTimes > 0) {
        rotationLerpTimer += clock.DeltaTime() / float(rotationLerpTimes);
        object.SetLocalRotation(FromEuler({0, 0, SmoothStep(rotationLerpTimer) * float(rotationLerpTimes) * 360}));
        if (rotationLerpTimer >= 1) rotationLerpTimes = 0;
    }
    if (scalePingPong) {
        const float newScale = PingPong((clock.Time() - pingPongStartTime) * scaleSpeed, scaleFrom, scaleTo);
        object.SetLocalScale({newScale, newScale, 1});
    }
    if (scale && scaleTimes > 0) UpdatePulse(clock.DeltaTime());
    if (Graphic* graphic = alphaPingPong ? object.Get<Graphic>() : nullptr) {
        graphic->color.a = PingPong(clock.Time() * alphaSpeed, alphaFrom, alphaTo);
    }
    if (alphaLerpActive) {
        alphaLerpTimer = std::min(alphaLerpTimer + clock.DeltaTime() * 4, 1.0f);
        alphaLerpActive = alphaLerpTimer < 1;
        SetAlphaLerp(std::lerp(alphaLerpFrom, alphaLerpTo, alphaLerpTimer), false);
    }
}

void Effects::UpdatePulse(float deltaTime) {
    float newScale = GetObject().LocalScale().x;
    if (scaleUp) {
        scaleUp = newScale < scaleTo;
        if (scaleUp) newScale += deltaTime * scaleSpeed;
    } else if (newScale > scaleFrom) {
        newScale -= deltaTime * scaleSpeed;
    } else {
        scaleUp = true;
        --scaleTimes;
    }
    scale = scaleTimes > 0;
    GetObject().SetLocalScale(scale ? Vec3(newScale, newScale, 1) : kOne);
}

// ---- The glow of a button ----

void GradientButtonEffect::Describe(Type<GradientButtonEffect>& type) {
    type.Base<GameWindowChild>();
    type.Field("mask", &GradientButtonEffect::mask).MarkOptional();
    type.Fields<&GradientButtonEffect::gradients>();
    type.Field("glowTop", &GradientButtonEffect::glowTop).MarkOptional();
    type.Field("glowBottom", &GradientButtonEffect::glowBottom).MarkOptional();
}

void GradientButtonEffect::SetIsActive(bool active) {
    isActive = active;
    for (const Ref<Graphic>& gradient : gradients) gradient->SetEnabled(active);
}

void GradientButtonEffect::OnEnable() {
    if (!mask) mask = GetObject().Get<Clip2D>();
    if (mask) mask->SetEnabled(true);
}
void GradientButtonEffect::OnDisable() {
    if (mask) mask->SetEnabled(false);
}

void GradientButtonEffect::OnStart() {
    for (const Ref<Graphic>& gradient : gradients) {
        const float from = gradient->GetObject().LocalPosition().x;
        sweeps.push_back({gradient, from, -from, gradient->color.a});
    }
}

void GradientButtonEffect::Update() {
    if (!isActive) return;
    constexpr float kSpeed = 0.25f;
    sweepProgress = MoveTowards(sweepProgress, isReverse ? 0 : 1, GetWorld().clock.RealDeltaTime() * kSpeed);
    if (sweepProgress >= 1) isReverse = true;
    if (sweepProgress <= 0) isReverse = false;
    const float opacity = Clamp01(1 - std::abs(2 * (sweepProgress - std::floor(sweepProgress)) - 1));
    for (const Sweep& sweep : sweeps) {
        sweep.image->color.a = opacity * sweep.maxAlpha;
        Object& object = sweep.image->GetObject();
        const Vec3 position = object.LocalPosition();
        object.SetLocalPosition({std::lerp(sweep.startX, sweep.endX, sweepProgress), position.y, position.z});
    }
    if (!glowTop || !glowBottom) return;
    const auto glow = float(1 - std::abs(std::fmod(GetWorld().clock.Time(), 2.0) - 1));
    glowTop->color.a = glowBottom->color.a = glow;
}

}  // namespace Corvane::KeldarFootball
