#pragma once

#include "engine/draw/Models.h"

namespace Corvane::Engine {

/// A solid made of soft shapes that melt into each other, and cuts: what bodies, hair and boots are formed from.
class Sculpture {
public:
    explicit Sculpture(float blend = 0.05f) : blend(blend) {}

    /// A rounded cone: two spheres and what lies between. `bone` moves it; the shape is given in the bind pose.
    void AddCone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Bone bone = Bone::Pelvis);
    void AddEllipsoid(Vec3 center, Vec3 radii, Bone bone = Bone::Pelvis, Quat turn = Quat(1, 0, 0, 0));
    /// Takes away what lies beyond a plane, of the shape added last or of everything.
    void CutLast(Vec3 point, Vec3 outward);
    void CutAll(Vec3 point, Vec3 outward);

    float Distance(Vec3 point) const;
    /// Surface nets on a grid of cells; bone weights come from the nearest shapes.
    Mesh Build(float cell) const;

private:
    struct Cut {
        Vec3 point, outward;
    };
    struct Shape {
        bool isEllipsoid;
        Vec3 from, to;  // an ellipsoid's centre and radii
        float fromRadius, toRadius;
        Quat turn;
        Bone bone;
        std::vector<Cut> cuts;
    };
    float DistanceTo(const Shape& shape, Vec3 point) const;

    float blend;
    std::vector<Shape> shapes;
    std::vector<Cut> cuts;
};

}  // namespace Corvane::Engine
