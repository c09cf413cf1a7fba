#include "game/pitch/flight/KickPhysics.h"

#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

void ShotSettings::Describe(Type<ShotSettings>& type) {
    type.Field("min", &ShotSettings::minAnglePower);
    type.Field("max", &ShotSettings::maxAnglePower);
}

void KickPhysics::Describe(Type<KickPhysics>& type) {
    type.Fields<&KickPhysics::ball, &KickPhysics::midRollingVelocity, &KickPhysics::nudgePassSettings,
                &KickPhysics::shortPassSettings, &KickPhysics::longPassSettings, &KickPhysics::shortShotSettings,
                &KickPhysics::longShotSettings, &KickPhysics::throwinSettings>();
}

// ---- By angle ----

Vec3 KickPhysics::GetAngleShotVelocity(Vec2 angles, float power, KickType kickType) const {
    constexpr float kFlat = 5;  // in degrees; higher kicks use the long-distance settings
    const auto& settings = [&]() -> const ShotSettings& {
        switch (kickType) {
            case KickType::Nudge:
                return nudgePassSettings;
            case KickType::ThrowIn:
                return throwinSettings;
            case KickType::Pass:
                return angles.y > kFlat ? longPassSettings : shortPassSettings;
            default:
                return angles.y > kFlat ? longShotSettings : shortShotSettings;
        }
    }();
    const float speed = settings.Speed(power) * SpeedMult(ball, kickType);
    const float elevation = Radians(angles.y);
    return YawRotation(angles.x) * Vec3(std::cos(elevation) * speed, std::sin(elevation) * speed, 0);
}

Vec3 KickPhysics::GetAngleShotVelocity(float elevation, float power, Vec3 direction, KickType kickType) const {
    return GetAngleShotVelocity({FootballMath::SignedAngle(kRight, direction), elevation}, power, kickType);
}

// ---- Shots ----

Vec3 KickPhysics::DetermineShotPower(Vec3 position, Vec3 target, float power, float elevationFactor, bool isGk) const {
    const Vec3 direction = Normalized(target - position);
    const float targetDistance = isGk ? Lerp(shootTargetRefMinDistanceGk, shootTargetRefMaxDistanceGk, power)
                                      : Lerp(shootTargetRefMinDistance, shootTargetRefMaxDistance, power);
    const float elevation = GetShotAngle(position, position + direction * targetDistance, power, elevationFactor, isGk);
    return GetAngleShotVelocity(elevation, power, direction, isGk ? KickType::Pass : KickType::Shot);
}

float KickPhysics::GetShotAngle(Vec3 position, Vec3 target, float power, float elevationFactor, bool isGk) const {
    const Vec3 offset = target - position;
    const Vec3 direction = Normalized(offset);
    const float distance = std::clamp(glm::length(offset), minDistanceForMult, maxDistanceForMult);
    const bool isNear = distance < midDistanceForMult;

    Vec3 angles;  // at zero power, at the sweet spot and at full power
    if (isGk) {
        angles = isNear ? Vec3(5, 10, 11) : Vec3(15, 30, 35);
    } else if (isNear) {
        const float closeness = InverseLerp(midDistanceForMult, minDistanceForMult, distance);
        const float height = Lerp(refGoalHeightMax, refGoalHeightMin, closeness);
        const float elevation = AngleBetween(direction, {offset.x, height - position.y, offset.z});
        angles = {minShotAngleLower, elevation, elevation + 1};
    } else {
        const float closeness = InverseLerp(maxDistanceForMult, midDistanceForMult, distance);
        const Vec3 closerPoint = target - direction * midDistanceForMult;
        const float elevation = AngleBetween(direction, Vec3(target.x, refGoalHeightMax, target.z) - closerPoint);
        const float maxElevation = Lerp(2 * elevation, elevation, closeness);
        angles = {Lerp(minShotAngleUpper, minShotAngleLower, closeness), maxElevation, maxElevation * 1.1f};
    }
    return GetLerpedShotAngle(angles.x, angles.y, angles.z, power) * elevationFactor;
}

float KickPhysics::GetLerpedShotAngle(float minAngle, float maxAngle, float maxAngleOverSweetSpot, float power) const {
    if (power < powerBoosterSpeetSpot) return Lerp(minAngle, maxAngle, power / powerBoosterSpeetSpot);
    return Lerp(maxAngle, maxAngleOverSweetSpot, InverseLerp(powerBoosterSpeetSpot, 1, power));
}

Vec3 KickPhysics::DeterminePenaltyShotPower(Vec3 position, Vec3 target, float power) const {
    const Vec3 flat = Normalized(Flat(target - position));
    const float height = target.y + 2 + 2 * Clamp01(power) - Core::BallZeroY;
    const Vec3 rising{target.x - position.x, height, target.z - position.z};
    const float elevation = std::clamp(AngleBetween(flat, rising), 1.0f, 27.0f);
    return GetAngleShotVelocity(elevation, power, flat, KickType::Shot);
}

// ---- Passes ----

Vec3 KickPhysics::DeterminePassPower(Vec3 position, Vec3 target, float power, bool isGk) const {
    const float share = InverseLerp(minPassDistanceForMult, maxPassDistanceForMult, glm::distance(position, target));
    const float maxElevation = isGk ? Lerp(gkPassLowMaxAngleByDistance, gkPassHighMaxAngleByDistance, share)
                                    : Lerp(passLowMaxAngleByDistance, passHighMaxAngleByDistance, share);
    const float elevation = Lerp(isGk ? 5.0f : 1.0f, maxElevation, power);
    return FootballMath::NajdiVelocity(position, target, elevation, ball) * power;
}

Vec3 KickPhysics::DetermineThrowPower(Vec3 position, Vec3 target, float power, float elevation) const {
    return FootballMath::NajdiVelocity(position, target, std::max(passLowMaxAngleByDistance, elevation), ball) * power;
}

}  // namespace Corvane::KeldarFootball
