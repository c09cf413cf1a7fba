#pragma once

#include <array>
#include <vector>

#include "engine/base/Math.h"

namespace Corvane::Engine {

struct MeshVertex {
    Vec3 position{0}, normal{0, 1, 0};
    Vec2 uv{0};  ///< (0, 0) is the upper left corner of a picture
    Color color;
    std::array<uint8_t, 4> bones{};    ///< of a skin: up to four
    std::array<uint8_t, 4> weights{};  ///< sum 255; all 0 for what has no bones
};

/// Triangles, clockwise as seen from outside. Made once; the same mesh may be shown many times.
class Mesh {
public:
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;

    Bounds GetBounds() const;
    void ComputeNormals();
    /// Adds another mesh, moved.
    void Append(const Mesh& other, const Mat4& place = Mat4(1));

    static Mesh Box(Vec3 size);
    static Mesh Sphere(float radius, int segments = 24);
    /// Upright, `height` from end to end.
    static Mesh Capsule(float radius, float height, int segments = 16);
    static Mesh Cylinder(float radius, float height, int segments = 24);
    /// Flat on the ground, seen from above.
    static Mesh Plane(Vec2 size, int cells = 1);
};

}  // namespace Corvane::Engine
