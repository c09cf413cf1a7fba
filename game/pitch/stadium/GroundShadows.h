#pragma once

#include "engine/animation/Skeleton.h"
#include "engine/draw/Decals.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Paints soft shadows on the grass below people and the ball. At night, it also paints halos around the floodlights
/// and the shadows cast by them.
class GroundShadows : public DecalPainter {
public:
    static void Describe(Type<GroundShadows>& type);
    void Paint(const RenderView& view, std::vector<Decal>& decals) const override;

    Color shadowColor = Color::FromHex(0x063a0e);
    float shadowScale = 1;        ///< size factor for the shadows of footballers and the ball
    float lampShadowOpacity = 0;  ///< darkness of each shadow from a floodlight
    float lampHaloOpacity = 0;

private:
    void PaintBodyShadows(const Object& person, const BoneMatrices& bones, std::span<const Vec3> lampPositions,
                          std::vector<Decal>& decals) const;
    void PaintTrunkShadow(Vec3 pelvis, Vec3 shoulders, std::vector<Decal>& decals) const;
    void PaintFootShadow(const Mat4& ankle, std::vector<Decal>& decals) const;
    void PaintLampShadows(Vec3 position, Vec2 halfSize, float strength, std::span<const Vec3> lampPositions,
                          std::vector<Decal>& decals) const;
    void PaintBallShadows(std::span<const Vec3> lampPositions, std::vector<Decal>& decals) const;

    float bodyShadowOpacity = 0.36f, footShadowOpacity = 0.85f, ballShadowOpacity = 0.75f;
    Color lampHaloColor = Color::FromHex(0xeaf1ff);
};

}  // namespace Corvane::KeldarFootball
