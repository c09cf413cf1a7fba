#pragma once

#include "engine/animation/Skeleton.h"
#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// A coarse mesh around a body part, which is later subdivided into the final mesh. It consists of blocks aligned with
/// the limbs, so that the edges of the final mesh follow the limbs, too.
class ControlCage {
public:
    /// The vertex indices of a cross-section's four corners: back left, back right, front right and front left,
    /// relative to the directions passed to Add().
    using CrossSection = std::array<uint32_t, 4>;

    uint32_t Add(Vec3 corner);
    CrossSection Add(Vec3 center, Vec3 right, Vec3 forward);
    /// Adds a block between two cross-sections. Where two blocks touch, the faces between them are removed.
    void ConnectSections(const CrossSection& from, const CrossSection& to);
    /// Closes the mesh at a cross-section with a flat, sharp-edged face, e.g. at the end of a sleeve. If `isHidden` is
    /// true, the face is left out, because it would never be visible.
    void CapSection(const CrossSection& section, bool isHidden = false);

private:
    friend class DistanceField;
    struct Face {
        CrossSection corners;
        Vec3 capNormal{0};  // normal of a cap, otherwise 0
        bool isHidden = false;
        bool IsCap() const { return capNormal != kZero; }
    };
    void AddFace(const CrossSection& corners, Vec3 innerPoint);
    Vec3 Normal(const CrossSection& corners) const;
    /// Divides each face into four.
    void Subdivide();

    std::vector<Vec3> points;
    std::vector<Face> faces;
};

/// A signed distance field for bodies and clothes. It consists of shapes that blend smoothly into each other. Each
/// shape is given in the bind pose and follows a bone.
class DistanceField {
public:
    /// `blendDistance` is the distance over which shapes merge. Vertices closer than `jointBlendDistance` to a joint
    /// follow both of its bones.
    explicit DistanceField(float blendDistance, float jointBlendDistance = 0.13f)
        : blendDistance(blendDistance), jointBlendDistance(jointBlendDistance) {}

    /// Adds a rounded cone: two spheres and everything between them.
    void AddRoundedCone(Vec3 from, Vec3 to, float fromRadius, float toRadius, Bone bone);
    void AddEllipsoid(Vec3 center, Vec3 radii, Bone bone);

    float DistanceAt(Vec3 point) const;
    /// A copy that only contains the shapes near `box`, for faster queries. Inside the box, distances below
    /// `maxDistance` stay exact, but greater ones may be too large.
    DistanceField SubsetNear(const Bounds& box, float maxDistance) const;
    /// The gradient of the distance.
    Vec3 GradientAt(Vec3 point) const;
    /// The point where a ray from inside the body hits the surface.
    Vec3 CastRay(Vec3 origin, Vec3 direction) const;
    /// Creates a vertex at a point on the surface, with its normal and the weights of the nearest bones.
    MeshVertex VertexAt(Vec3 point) const;
    /// Builds a mesh of the surface. Subdivides `cage`, a coarse mesh, and projects it onto the surface.
    Mesh BuildMesh(ControlCage cage, int subdivisions) const;

private:
    /// One shape of the distance field. Stores precomputed values, because distances are computed very often.
    struct Shape {
        Vec3 center;
        Vec3 axis;                   // of a cone, from `center` to its other end
        Vec3 inverseRadii;           // of an ellipsoid: 1 / radii
        float squaredAxisLength;     // squared length of the axis; 0 for an ellipsoid
        float axisShiftPerDistance;  // shift of the nearest point, in axis lengths, per unit of distance from the axis
        // For a cone, the radius at `center` and its change to the other end. For an ellipsoid, the smallest radius.
        float radius, radiusChangeAlongAxis;
        Bone bone;
        // The bounding sphere, used to skip distant shapes quickly. A point that is `maxToMinRadiusRatio * d` outside
        // the sphere is at least `d` away from the shape.
        Vec3 boundsCenter;
        float boundsRadius, maxToMinRadiusRatio = 1;
        float DistanceAt(Vec3 point) const;
        bool IsFartherThan(Vec3 point, float distance) const;
    };
    void ProjectToSurface(ControlCage& cage) const;
    Vec3 SnapToSurface(Vec3 point, Vec3 planeNormal) const;
    void ComputeBoneWeights(MeshVertex& vertex) const;

    float blendDistance, jointBlendDistance;
    std::vector<Shape> shapes;
};

}  // namespace Corvane::Engine
