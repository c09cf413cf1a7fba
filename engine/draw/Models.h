#pragma once

#include <map>
#include <memory>

#include "engine/animation/Skeleton.h"
#include "engine/content/Picture.h"
#include "engine/draw/Mesh.h"
#include "engine/scene/Camera.h"

namespace Corvane::Engine {

/// The shader of a surface. Some shaders have inputs that materials can set by name.
enum class Shading {
    Lit,    ///< lit by sun and sky, with shadows
    Unlit,  ///< its plain colour; input "scroll": how far the texture has moved up, in texture heights
    Grass,  ///< a mown pitch, on a mesh from MakeLawn; inputs "dark", "light", "wear" and "red"
};

/// A colour or a number for a shader input.
struct ShaderValue {
    Vec4 value{0};
};
template <>
struct Codec<ShaderValue> {
    static void Read(const Json& json, ShaderValue& value, Reader& reader);
    static void Write(const ShaderValue& value, Json& json);
};
/// An input of a shader and its default value.
struct ShaderInput {
    const char* name;
    Vec4 defaultValue;
};
std::span<const ShaderInput> InputsOf(Shading shading);

/// How a surface looks. Its colour is multiplied by the vertex colours and the texture.
struct Material {
    static void Describe(Type<Material>& type);
    Shading shading = Shading::Lit;
    Color color;
    Asset<Picture> picture;
    std::shared_ptr<const Picture>
        customPicture;    ///< replaces `picture`: a generated texture, or that of a RenderTexture
    float shine = 0.04f;  ///< strength of the sun's reflection
    Color glow{0, 0, 0, 1};
    std::map<std::string, ShaderValue> values;  ///< shader inputs, see Shading
    bool isTransparent = false;
    bool isTwoSided = false;
    bool castsShadow = true;
};

/// Reports a problem if content sets an input that the material's shader doesn't have.
template <>
struct Codec<Material> {
    static void Read(const Json& json, Material& material, Reader& reader);
    static void Write(const Material& material, Json& json);
    static void Copy(Material& to, const Material& from, const CopyMap&) { to = from; }
};

/// Shows a mesh on its object, with one material, or one for each part.
class Model : public Component {
public:
    static void Describe(Type<Model>& type);

    /// A mesh made by code, or a simple one that `shape` names: "box", "rounded", "sphere", "capsule", "cylinder",
    /// "plane" or "lawn".
    std::shared_ptr<const Mesh> mesh;
    std::string shape;
    Vec3 size{1};  ///< of a simple mesh
    std::vector<Material> materials{1};
    Color tint;  ///< multiplied with all materials, for example to darken a locked kit
    /// The first index of each part after the first one, if the mesh has several materials.
    std::vector<uint32_t> parts;

    Color outlineColor{1, 1, 1, 1};
    float outline = 0;  ///< width in world units; 0: none
    /// Extra width per unit of distance to the camera, to look equally wide everywhere.
    float outlineByDistance = 0;
    /// A level of detail.
    struct LevelOfDetail {
        std::shared_ptr<const Mesh> mesh;
        std::vector<uint32_t> parts;
        float minPixelSize = 0;  ///< used where a pixel covers at least this much of the world
    };
    std::vector<LevelOfDetail> lowerLods;  ///< levels of detail for small sizes on the screen; the coarsest last
    float minPixelSize = 0;  ///< as in LevelOfDetail, but for `mesh`; above 0 while a finer mesh is still being built

    void OnCopy(const Component& original) override;
    void OnCreate() override;
};

/// A model whose vertices follow the bones of the Animator on its object or a parent.
class SkinnedModel : public Model {
public:
    static void Describe(Type<SkinnedModel>& type);
    /// For each bone, the matrix that moves a vertex from the bind pose to its current place.
    void GetBones(BoneMatrices& bones) const;
};

/// Many instances of one mesh, such as the spectators in a stand.
class Crowd : public Component {
public:
    static void Describe(Type<Crowd>& type);
    struct Person {
        Vec3 position;
        float yaw = 0;    ///< in degrees
        Color color;      ///< replaces white in the mesh
        float phase = 0;  ///< 0 to 1, so that they don't jump in step
        int team = 0;     ///< 0 or 1, see `mood`
    };
    /// A simple person by default. Where `uv` isn't 0, there is an arm: u is its side, -1 or 1, and v the distance of
    /// the shoulder from the middle.
    std::shared_ptr<const Mesh> mesh;
    std::shared_ptr<const Mesh> closeMesh;  ///< for people who are large on the screen; may be nullptr
    std::vector<Person> people;             ///< in the object's local space
    Vec2 mood{0};                           ///< of each team's fans: -1 sits, head in hands; 0 stands still; 1 jumps
    uint32_t version = 1;                   ///< increase it after changing `people`

    void OnCreate() override;
};

/// Makes the camera on its object draw into a texture every frame, instead of to the screen.
class RenderTexture : public Component {
public:
    static void Describe(Type<RenderTexture>& type);
    int width = 512, height = 512;
    Color background{0, 0, 0, 0};  ///< may be transparent
    /// The texture, for an image or a material. Its pixels exist only on the GPU.
    const std::shared_ptr<const Picture>& GetTexture();

private:
    std::shared_ptr<const Picture> texture;
};

/// The settings of sun, sky and fog.
struct Atmosphere {
    static void Describe(Type<Atmosphere>& type);
    Color sunColor = Color::FromHex(0xfff1d0);
    float sunStrength = 3;
    Vec3 sunFrom{-60, 110, -70}, sunTo{45, 0, 0};
    Color skyLight = Color::FromHex(0xcfeaff), groundLight = Color::FromHex(0x4c7a35);
    float ambient = 1.25f;
    Color sky = Color::FromHex(0x8fd0ff), fog = Color::FromHex(0xa9dcff);
    float fogStart = 170, fogEnd = 420;
    bool hasShadows = true;
    float shadowReach = 90;  ///< radius of the area in front of the camera that has shadows
    float clouds = 0;        ///< their brightness relative to the fog; 0: white

    /// The shadow of the stands on the pitch, which isn't in the shadow map. A point is in this shadow if its line to
    /// the sun is beyond `fieldEdge` at `fieldHeight`. `fieldEdge` is the distance from the origin along x and z, in
    /// both directions.
    Vec2 fieldEdge{113, 73};
    float fieldHeight = 46;
    float fieldShadow = 0;  ///< share of the sunlight that the stands block; 0: no shadow
};

/// The atmosphere of a scene, or of a single camera if it is on the camera's object. Scenes without one use the
/// defaults.
class Daylight : public Component, public Atmosphere {
public:
    static void Describe(Type<Daylight>& type) { type.Base<Atmosphere>(); }
};

}  // namespace Corvane::Engine
