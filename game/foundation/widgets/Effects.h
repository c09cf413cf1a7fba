#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/windows/GameWindow.h"

namespace Corvane::KeldarFootball {

enum class EffectAnimations { None, Jumping, Shaking, Arrow };

/// Animates the rotation, scale and opacity of its object. Pauses while the window is hidden.
class Effects : public Component {
public:
    static void Describe(Type<Effects>& type);

    float GetImageAlpha() const { return imageAlpha; }
    void SetAlphaLerp(float alpha, bool instant);
    void AlphaLerp(float from, float to);
    void SetScale(int pulses);
    /// Rotates the object by `turns` full turns with ease-in and ease-out, at one second per turn.
    void RotationLerp(int turns);
    void CallAnim(EffectAnimations effect, bool repeat);

    void OnCreate() override;
    void OnStart() override;
    void LateUpdate() override;

private:
    Routine StartAnim(EffectAnimations effect, float delay);
    void UpdatePulse(float deltaTime);

    Ref<Canvas> mainCanvas;
    Ref<Graphic> image;
    Ref<Animator> animator;
    bool alphaPingPong = false, scale = false, scalePingPong = false;
    float alphaFrom = 1, alphaTo = 1.1f, alphaSpeed = 0.25f;
    float scaleFrom = 1, scaleTo = 1.1f, scaleSpeed = 0.25f;
    int scaleTimes = 0;
    bool rotationActive = false;
    Vec3 rotationSpeed{0};  ///< in degrees per frame
    EffectAnimations effectAnimation = EffectAnimations::None;
    Vec2 repeatDelayRange{4, 6};

    int rotationLerpTimes = 0;
    float rotationLerpTimer = 0;
    float alphaLerpTimer = 0, alphaLerpFrom = 0, alphaLerpTo = 1;
    bool alphaLerpActive = false, scaleUp = true;
    float imageAlpha = 0;
    double pingPongStartTime = 0;
};

/// A glow that sweeps back and forth across a highlighted button, once every eight seconds.
class GradientButtonEffect : public GameWindowChild {
public:
    static void Describe(Type<GradientButtonEffect>& type);
    void SetIsActive(bool active);
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void Update() override;

private:
    struct Sweep {
        Ref<Graphic> image;
        float startX = 0, endX = 0, maxAlpha = 1;
    };
    Ref<Clip2D> mask;
    std::vector<Ref<Graphic>> gradients;  ///< images that move from their initial position to the mirrored position
    Ref<Graphic> glowTop, glowBottom;
    std::vector<Sweep> sweeps;
    float sweepProgress = 0;
    bool isReverse = false, isActive = true;
};

}  // namespace Corvane::KeldarFootball
