#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Database.h"

namespace Corvane::KeldarFootball {

/// What lies on the leather, around each of the twelve points that are as far apart as they can be.
enum class BallPattern {
    Patches,    ///< the ordinary football's
    Triangles,  ///< that touch with their corners
    Stars,      ///< with seams from tip to tip
    Web,        ///< broad lines between patches
    Blades,     ///< turning, on panels of their own
    Ribbons,    ///< three rings that wave around the ball
    Crowns,     ///< stars in a frame of triangles
};

/// The look of a ball, from which its pictures are drawn. Addresses of those of ball 3:
///
/// - "balls/3": as it lies on the grass, for menus
/// - "balls/3/cover": what a BallLook wears
struct BallDesign {
    static void Describe(Type<BallDesign>& type);
    int id = 0;
    BallPattern pattern = BallPattern::Patches;
    Color leather{1, 1, 1, 1}, second = Color::Hex(0x1c2440), third{1, 1, 1, 1};
};

struct BallDatabase {
    static void Describe(Type<BallDatabase>& type) { type.Fields<&BallDatabase::balls>(); }
    std::vector<BallDesign> balls;

    const BallDesign* GetBallById(int id) const;
};
template <>
inline constexpr std::string_view DatabaseName<BallDatabase> = "balls";

/// The corners of an icosahedron, as directions: the middles of a football's patches.
std::array<Vec3, 12> PatchCenters();

/// For a sphere: across its picture goes once around it, down from pole to pole.
Task<std::shared_ptr<const Picture>> CoverOf(BallDesign ball);
Task<std::shared_ptr<const Picture>> BallOf(BallDesign ball);
/// Pixels of these pictures.
inline constexpr Vec2 kCoverSize{512, 256}, kBallSize{256, 256};

}  // namespace Corvane::KeldarFootball
