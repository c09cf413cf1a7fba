#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// The pattern printed on a ball. Except for Ribbons, it repeats around the centre of each of the twelve patches.
enum class BallPattern {
    Patches,    ///< like a classic football
    Triangles,  ///< triangles whose corners almost touch
    Stars,      ///< stars with seams from tip to tip
    Web,        ///< broad lines between the patches
    Blades,     ///< propeller blades, one set per panel
    Ribbons,    ///< three wavy rings around the ball
    Crowns,     ///< stars framed by triangles
};

/// The design of a ball, from which its images are generated. The asset addresses for ball 3 are:
///
///     "balls/3"        an icon for menus
///     "balls/3/cover"  the texture that a BallAppearance puts on the ball
struct BallDesign {
    static void Describe(Type<BallDesign>& type);
    int id = 0;
    BallPattern pattern = BallPattern::Patches;
    Color leather{1, 1, 1, 1}, secondaryColor = Color::FromHex(0x1c2440), accentColor{1, 1, 1, 1};
};

struct BallDatabase {
    static void Describe(Type<BallDatabase>& type) { type.Fields<&BallDatabase::balls>(); }
    std::vector<BallDesign> balls;

    const BallDesign* GetBallById(int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<BallDatabase> = "balls";

/// The centres of a football's twelve patches, on a sphere with radius 1. They are the vertices of an icosahedron.
std::array<Vec3, 12> GetPatchCenters();

/// Generates the ball's texture, in equirectangular projection.
Task<std::shared_ptr<const Picture>> MakeBallTexture(BallDesign ball);
Task<std::shared_ptr<const Picture>> MakeBallIcon(BallDesign ball);
/// Image sizes in pixels.
inline constexpr Vec2 kBallTextureSize{512, 256}, kBallIconSize{256, 256};

}  // namespace Corvane::KeldarFootball
