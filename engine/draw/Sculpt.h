#pragma once

#include "engine/animation/Skeleton.h"
#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// A solid made of soft shapes that melt into each other: what bodies, hair and boots are formed from. Shapes are given
/// in the bind pose; each follows a bone.
class Sculpture {
public:
    /// `blend` is how far shapes melt.
    explicit Sculpture(float blend) : blend(blend) {}

    /// A rounded cone: two spheres and what lies between.
    void AddCone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Bone bone);
    void AddEllipsoid(Vec3 center, Vec3 radii, Bone bone);
    /// Cuts the shape that was added last: nothing of it is left beyond the plane.
    void Cut(Vec3 point, Vec3 outward);

    float Distance(Vec3 point) const;
    /// Its surface, on a grid of cells. Bone weights come from the nearest shapes.
    Mesh Build(float cell) const;

private:
    struct Plane {
        Vec3 point, outward;
    };
    struct Shape {
        Vec3 from, to;  // an ellipsoid has its centre and radii
        float fromRadius, toRadius;
        bool isEllipsoid;
        Bone bone;
        std::vector<Plane> cuts;
        float Distance(Vec3 point) const;
        Bounds Extent() const;
    };
    void SetWeights(MeshVertex& vertex) const;

    float blend;
    std::vector<Shape> shapes;
};

}  // namespace Corvane::Engine
