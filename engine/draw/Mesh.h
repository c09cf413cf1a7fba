#pragma once

#include <array>
#include <vector>

#include "engine/base/Math.h"

namespace Corvane::Engine {

struct MeshVertex {
    Vec3 position{0}, normal{0, 1, 0};
    Vec2 uv{0};  ///< (0, 0) is the upper left corner of the texture
    Color color;
    std::array<uint8_t, 4> bones{};    ///< indices of up to four bones, for skinned meshes
    std::array<uint8_t, 4> weights{};  ///< bone weights that add up to 255, or to 0 without bones
};

/// A triangle mesh. Triangles are wound clockwise as seen from outside. Many models can share one mesh.
class Mesh {
public:
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;

    Bounds GetBounds() const;
    void ComputeNormals();
    void Append(const Mesh& other, const Mat4& transform = Mat4(1));

    static Mesh Box(Vec3 size);
    static Mesh Sphere(float radius, int segments = 24);
    /// Creates an upright capsule. `height` includes the round ends.
    static Mesh Capsule(float radius, float height, int segments = 16);
    static Mesh Cylinder(float radius, float height, int segments = 24);
    /// Creates a horizontal plane that faces upwards.
    static Mesh Plane(Vec2 size, int cells = 1);
};

}  // namespace Corvane::Engine
