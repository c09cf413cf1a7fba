#pragma once

#include "engine/animation/Skeleton.h"
#include "engine/draw/Spots.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// What people and ball darken where they meet the grass, and at night what the floodlights do: halos round the lamps,
/// and for each of them a faint shadow below everybody.
class GroundSpots : public SpotPainter {
public:
    static void Describe(Type<GroundSpots>& type);
    void Paint(const View& view, std::vector<Spot>& spots) const override;

    Color color = Color::Hex(0x063a0e);
    float scale = 1;        ///< of all spots on the ground
    float castByLamps = 0;  ///< how dark each shadow is that a floodlight throws
    float halo = 0;         ///< how bright it is round a lamp

private:
    void PaintBody(const Object& body, const BoneMatrices& bones, std::span<const Vec3> lamps,
                   std::vector<Spot>& spots) const;
    void PaintFoot(const Mat4& foot, std::vector<Spot>& spots) const;
    void PaintCastShadows(Vec3 below, std::span<const Vec3> lamps, std::vector<Spot>& spots) const;
    void PaintBall(std::vector<Spot>& spots) const;

    float body = 0.42f, foot = 0.6f, ball = 0.75f;  ///< how dark each spot is
    Color haloColor = Color::Hex(0xeaf1ff);
};

}  // namespace Corvane::KeldarFootball
