#include "engine/animation/Stride.h"

#include "engine/animation/Pose.h"

namespace Corvane::Engine {

void Stride::Describe(Type<Stride>& type) {
    type.Fields<&Stride::speed, &Stride::speedParameter, &Stride::durationScale, &Stride::phaseParameter,
                &Stride::rightParameter, &Stride::forwardParameter, &Stride::isInPlace, &Stride::stanceLength,
                &Stride::maxStanceFraction, &Stride::strideLengthAtFullIntensity, &Stride::stepWidth,
                &Stride::sideStepWidth, &Stride::sideStanceLength, &Stride::footLift, &Stride::crouch, &Stride::bounce,
                &Stride::lean, &Stride::twist, &Stride::armSwing, &Stride::armBackswing, &Stride::armBend,
                &Stride::armReach, &Stride::armWidth, &Stride::minPostureIntensity, &Stride::isHoldingBall>();
}

namespace {

// Position of the toe relative to the ankle (forward, down). The foot rotates around the toe while the heel rises.
constexpr Vec2 kToe{0.34f, 0.08f};
constexpr float kToeHeight = 0.12f;  // height of the toe above the ground
constexpr float kPushOff = 48;       // pitch of the foot when it leaves the ground, in degrees
constexpr float kLegLength = 1.75f;  // with the knee slightly bent
constexpr float kFastestSwing = 3;   // limits how far a swinging foot overshoots its start and end positions

/// Values shared by both feet.
struct Steps {
    float distance, stanceLength, stanceFraction, effort, heelLift, toeOffset;

    Steps(const Stride& stride, float distance, float sideways)
        : distance(distance),
          stanceLength(std::min(glm::mix(stride.stanceLength, stride.sideStanceLength, sideways),
                                stride.maxStanceFraction * distance)),
          stanceFraction(distance > 0 ? stanceLength / distance : stride.maxStanceFraction),
          effort(Clamp01(distance / stride.strideLengthAtFullIntensity)),
          heelLift(effort * (1 - sideways)),  // when moving sideways, feet stay flat and under the body
          toeOffset(kToe.x * (1 - 0.85f * heelLift)) {}
};

/// The ankle's position in the direction of movement, its height, and the foot's pitch in degrees.
struct Ankle {
    float ahead, height, pitch;
};

Ankle StanceAnkle(const Steps& steps, float phase) {
    const float toe = steps.toeOffset + steps.stanceLength * (0.5f - phase);
    const float pitch = kPushOff * steps.heelLift * SmoothStep((phase - 0.4f) / 0.6f);
    const float sine = std::sin(Radians(pitch)), cosine = std::cos(Radians(pitch));
    return {toe + kToe.y * sine - kToe.x * cosine, kToeHeight + kToe.y * cosine + kToe.x * sine, pitch};
}

Ankle SwingAnkle(const Steps& steps, float lift, float phase) {
    const Ankle from = StanceAnkle(steps, 1), to = StanceAnkle(steps, 0);
    // The foot's velocity at the start and end of the swing phase. It is negative, because the foot moves backwards
    // right after lifting off and right before landing.
    const float slope = -std::min(steps.distance * (1 - steps.stanceFraction), kFastestSwing);
    const float rest = 1 - phase, arc = 4 * phase * rest;
    const float ahead =
        from.ahead + (to.ahead - from.ahead) * SmoothStep(phase) + slope * phase * rest * (rest - phase);
    return {ahead, glm::mix(from.height, to.height, SmoothStep(phase)) + lift * steps.effort * arc,
            from.pitch * rest * rest + 60 * steps.effort * arc * rest};
}

Pose::Limb Foot(const Stride& stride, const Steps& steps, float phase, Vec2 direction, float side) {
    phase -= std::floor(phase);
    const Ankle ankle =
        phase < steps.stanceFraction
            ? StanceAnkle(steps, phase / steps.stanceFraction)
            : SwingAnkle(steps, stride.footLift, (phase - steps.stanceFraction) / (1 - steps.stanceFraction));
    const float width = glm::mix(stride.stepWidth, stride.sideStepWidth, std::abs(direction.x));
    return {{side * width + direction.x * ankle.ahead, ankle.height, direction.y * ankle.ahead},
            {ankle.pitch * std::max(0.0f, direction.y), 0, 0}};
}

}  // namespace

Pose Stride::PoseAt(float phase, Vec2 displacementPerLoop) const {
    constexpr float kMinDistance = 1e-4f;
    if (glm::length(displacementPerLoop) < kMinDistance) displacementPerLoop = Vec2(0);
    const Vec2 direction = displacementPerLoop != Vec2(0) ? glm::normalize(displacementPerLoop) : Vec2(0, 1);
    const Steps steps(*this, glm::length(displacementPerLoop), std::abs(direction.x));
    const float effort = steps.effort, posture = std::max(effort, minPostureIntensity);
    const float swing = std::cos(2 * kPi * phase) * effort;  // positive while the right foot is in front
    const float bob = std::cos(4 * kPi * (phase - steps.stanceFraction / 2));
    const float stepReach = StanceAnkle(steps, 0).ahead;  // long steps lower the pelvis so that the legs can reach
    // Lean forward only half as much when moving backwards.
    const float forward = lean * posture * std::max(direction.y, -0.5f * direction.y);
    const float pelvisDrop = std::max(crouch * posture, stepReach * stepReach / (2 * kLegLength));

    Pose pose;
    pose.rightFoot = Foot(*this, steps, phase, direction, 1);
    pose.leftFoot = Foot(*this, steps, phase + 0.5f, direction, -1);
    pose.pelvisPosition = {0, pose.pelvisPosition.y - 0.03f - pelvisDrop - bounce * effort * bob, 0};
    pose.pelvisRotation = {0.3f * forward, -0.4f * twist * swing, 0};
    pose.spineRotation = {0.7f * forward, 1.4f * twist * swing, 0};
    pose.headRotation = {-0.8f * forward, -twist * swing, 0};

    const auto hand = [&](float side, float ahead) {
        ahead *= (1 + armBackswing + (1 - armBackswing) * ahead) / 2;
        const float reach = armReach * posture;
        const float width = armWidth - reach * (0.3f + 0.25f * ahead);  // bent forearms point slightly inwards
        const float height = pose.pelvisPosition.y - 0.13f + armBend * posture + 0.4f * armSwing * ahead;
        return Pose::Limb{{side * width, height, 0.1f + reach + armSwing * ahead}, {}};
    };
    pose.rightHand = hand(1, -swing);
    pose.leftHand = hand(-1, swing);
    if (isHoldingBall) {
        const float height = pose.pelvisPosition.y + 0.55f, ahead = 0.62f + 0.01f * lean * effort;
        pose.rightHand = {{0.27f, height, ahead}, {}};
        pose.leftHand = {{-0.27f, height, ahead}, {}};
    }
    return pose;
}

}  // namespace Corvane::Engine
