#include "game/pitch/stadium/GroundShadows.h"

#include "engine/animation/Animator.h"
#include "engine/draw/Models.h"
#include "game/pitch/ball/BallController.h"
#include "game/pitch/stadium/StadiumScenery.h"

namespace Corvane::KeldarFootball {

namespace {

const ComponentRegistration<GroundShadows> kGroundShadows;

constexpr float kAboveGrass = 0.04f;

Vec3 OnGrass(Vec3 point) { return {point.x, kAboveGrass, point.z}; }

/// A decal that lies flat on the grass. `half` contains half its width and half its length.
Decal FlatDecal(Vec3 center, Vec3 ahead, Vec2 half, Color color) {
    return {OnGrass(center), Vec3(ahead.z, 0, -ahead.x) * half.x, ahead * half.y, color};
}

}  // namespace

void GroundShadows::Describe(Type<GroundShadows>& type) {
    type.Base<DecalPainter>();
    type.Fields<&GroundShadows::shadowColor, &GroundShadows::shadowScale, &GroundShadows::bodyShadowOpacity,
                &GroundShadows::footShadowOpacity, &GroundShadows::ballShadowOpacity, &GroundShadows::lampShadowOpacity,
                &GroundShadows::lampHaloOpacity, &GroundShadows::lampHaloColor>();
}

void GroundShadows::Paint(const RenderView& view, std::vector<Decal>& decals) const {
    constexpr float kReach = 6;
    constexpr Bounds kAround{Vec3(-kReach), Vec3(kReach)};
    const auto* scenery = GetWorld().FindFirst<StadiumScenery>();
    const auto lamps = scenery ? std::span<const Vec3>(scenery->FloodlightPositions()) : std::span<const Vec3>();
    GetWorld().ForEach<SkinnedModel>([&](const SkinnedModel& model) {
        const Object& person = model.GetObject();
        // Skip models without an animator, because they are only parts of a footballer's model.
        if (person.Get<Animator>() && view.ShouldDraw(model) && view.Intersects(kAround, person.WorldMatrix())) {
            PaintBodyShadows(person, model.DisplayedBones(), lamps, decals);
        }
    });
    PaintBallShadows(lamps, decals);
    if (lampHaloOpacity <= 0) return;
    constexpr float kRadius = 26, kLampDistance = 8;  // distance of the halo in front of the lamps
    for (const Vec3 lamp : lamps) {
        const Vec3 center = lamp + Normalized(view.cameraPosition - lamp) * kLampDistance;
        decals.push_back({center, view.cameraRight * kRadius, view.cameraUp * kRadius,
                          lampHaloColor.WithAlpha(lampHaloOpacity), true});
    }
}

void GroundShadows::PaintBodyShadows(const Object& person, const BoneMatrices& bones,
                                     std::span<const Vec3> lampPositions, std::vector<Decal>& decals) const {
    constexpr Vec2 kLampShadow{0.62f, 2.9f};  // half its width and half its length
    const Mat4& transform = person.WorldMatrix();
    const Vec3 pelvis(transform * bones[size_t(Bone::Pelvis)][3]);
    PaintTrunkShadow(pelvis, Vec3(transform * bones[size_t(Bone::Shoulders)][3]), decals);
    for (const Bone bone : {Bone::LeftFoot, Bone::RightFoot}) PaintFootShadow(transform * bones[size_t(bone)], decals);
    PaintLampShadows(pelvis, kLampShadow, 1, lampPositions, decals);
}

/// Adds the shadow of the trunk. It is round below an upright body, and as long as the trunk below a lying one.
void GroundShadows::PaintTrunkShadow(Vec3 pelvis, Vec3 shoulders, std::vector<Decal>& decals) const {
    constexpr float kRadius = 1.15f;
    const Vec3 trunk = Flat(shoulders - pelvis) / 2.0f;
    const float halfLength = glm::length(trunk);
    decals.push_back(FlatDecal(pelvis + trunk, halfLength > 0 ? trunk / halfLength : kForward,
                               Vec2(kRadius, kRadius + halfLength) * shadowScale,
                               shadowColor.WithAlpha(bodyShadowOpacity)));
}

/// Adds the shadow of a foot, which fades as the foot rises.
void GroundShadows::PaintFootShadow(const Mat4& ankle, std::vector<Decal>& decals) const {
    constexpr float kGroundedHeight = 0.2f, kFadeHeight = 0.7f, kAnkleToMiddle = 0.12f;
    constexpr Vec2 kSize{0.48f, 0.75f};
    const float strength = 1 - Clamp01((ankle[3].y - kGroundedHeight) / kFadeHeight);
    if (strength <= 0) return;
    const Vec3 forward = Normalized(Flat(Vec3(ankle[2])));
    decals.push_back(FlatDecal(Vec3(ankle[3]) + forward * kAnkleToMiddle, forward, kSize * shadowScale,
                               shadowColor.WithAlpha(footShadowOpacity * strength)));
}

/// Adds the shadows cast by the floodlights. Each one starts below the object and points away from a floodlight.
/// `halfSize` contains half the width and half the length of each shadow.
void GroundShadows::PaintLampShadows(Vec3 position, Vec2 halfSize, float strength, std::span<const Vec3> lampPositions,
                                     std::vector<Decal>& decals) const {
    constexpr float kBegin = 0.8f;  // relative to half the shadow's length
    if (lampShadowOpacity * strength <= 0) return;
    for (const Vec3 lamp : lampPositions) {
        const Vec3 away = Normalized(Flat(position - lamp));
        decals.push_back(FlatDecal(position + away * (halfSize.y * kBegin), away, halfSize,
                                   shadowColor.WithAlpha(lampShadowOpacity * strength)));
    }
}

/// Adds the ball's shadows. The one below the ball gets larger and fainter as the ball rises, but never disappears.
/// Those cast by the floodlights are only visible while the ball is close to the grass.
void GroundShadows::PaintBallShadows(std::span<const Vec3> lampPositions, std::vector<Decal>& decals) const {
    constexpr float kRadius = 0.43f, kWidth = 2, kSpread = 0.9f, kHighestForLamps = 1;
    constexpr float kFaintestHeight = 15, kFaintest = 0.25f;  // relative to the opacity on the ground
    constexpr Vec2 kLampShadow{0.45f, 0.8f};                  // half its width and half its length
    const BallController* ballController = BallController::Instance();
    if (!ballController || !ballController->IsActive()) return;
    const Vec3 position = ballController->GetObject().Position();
    const float height = Clamp01((position.y - kRadius) / kFaintestHeight);
    const float radius = kRadius * kWidth * shadowScale * (1 + kSpread * height);
    decals.push_back(FlatDecal(position, kForward, Vec2(radius),
                               shadowColor.WithAlpha(ballShadowOpacity * Lerp(1, kFaintest, height))));
    PaintLampShadows(position, kLampShadow, 1 - Clamp01((position.y - kRadius) / kHighestForLamps), lampPositions,
                     decals);
}

}  // namespace Corvane::KeldarFootball
