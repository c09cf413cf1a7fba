#pragma once

#include <memory>
#include <vector>

#include "engine/animation/Skeleton.h"
#include "engine/content/Picture.h"
#include "engine/scene/Camera.h"

namespace Corvane::Engine {

struct MeshVertex {
    Vec3 position{0}, normal{0, 1, 0};
    Vec2 uv{0};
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
    /// Tells the renderer that the vertices have changed.
    void Changed() { ++version; }
    uint32_t version = 1;

    static Mesh Box(Vec3 size);
    static Mesh Sphere(float radius, int segments = 24);
    static Mesh Capsule(float radius, float height, int segments = 16);
    static Mesh Cylinder(float radius, float height, int segments = 24);
    static Mesh Plane(Vec2 size, int cells = 1);
};

enum class Shading {
    Lit,      ///< sun, sky light and shadows
    Unlit,    ///< its own colour
    Grass,    ///< mown stripes and grain, computed from the place
    Kit,      ///< a picture projected from front and back: uv is made from the bind pose
};

/// How a surface looks. Parameters by name go to the shader as uniforms of that name.
struct Material {
    static void Describe(Type<Material>& type);
    Shading shading = Shading::Lit;
    Color color;
    Asset<Picture> picture;
    std::shared_ptr<const Picture> own;  ///< instead of `picture`: one that the program drew
    float roughness = 0.8f, shine = 0.04f;
    Color glow{0, 0, 0, 1};
    bool isTransparent = false;
    bool isTwoSided = false;
    bool castsShadow = true;
    std::map<std::string, Vec4> parameters;
};

/// Shows a mesh on its object, with one material, or one for each part.
class Model : public Component {
public:
    static void Describe(Type<Model>& type);

    /// A mesh of its own, or a simple one by name from content: "box", "sphere", "capsule", "cylinder", "plane".
    std::shared_ptr<const Mesh> mesh;
    std::string shape;
    Vec3 size{1};
    std::vector<Material> materials{1};
    /// First index of each part after the first, where a mesh has several materials.
    std::vector<uint32_t> parts;

    Color outlineColor{1, 1, 1, 1};
    float outline = 0;  ///< width in world units; 0: none
    bool receivesShadow = true;
    /// A coarser mesh for cameras further away than this; 0: none.
    std::shared_ptr<const Mesh> farMesh;
    float farDistance = 0;

    void OnCreate() override;
};

/// A model whose vertices follow bones: it takes the pose of the animator on its object or above.
class SkinnedModel : public Model {
public:
    static void Describe(Type<SkinnedModel>& type);
    BoneMatrices Pose() const;
};

/// Many copies of one mesh in one call: a stand full of people.
class Crowd : public Component {
public:
    static void Describe(Type<Crowd>& type);
    struct Person {
        Vec3 position;
        float yaw = 0;
        Color color;
        float phase = 0;  ///< they bounce out of step
    };
    std::shared_ptr<const Mesh> mesh;
    std::vector<Person> people;
    float excitement = 0;  ///< 0 sits still, 1 jumps
    uint32_t version = 1;  ///< raise it after a change of people
};

/// The sun, the sky and the air of a scene. Without one the defaults below hold.
class Weather3D : public Component {
public:
    static void Describe(Type<Weather3D>& type);
    Color sunColor = Color::Hex(0xfff1d0);
    float sunStrength = 3;
    Vec3 sunFrom{-60, 110, 70}, sunTo{45, 0, 0};
    Color skyLight = Color::Hex(0xcfeaff), groundLight = Color::Hex(0x4c7a35);
    float ambient = 1.25f;
    Color sky = Color::Hex(0x8fd0ff), fog = Color::Hex(0xa9dcff);
    float fogStart = 170, fogEnd = 420;
    float exposure = 1.12f;
    bool hasShadows = true;
    float shadowReach = 90;  ///< half width of the area around the camera's view that has shadows
};

}  // namespace Corvane::Engine
