#pragma once

#include <vector>

#include "engine/draw/GpuStore.h"
#include "engine/draw/Models.h"
#include "engine/draw/Shader.h"
#include "engine/draw/View.h"

namespace Corvane::Engine {

/// Draws models as one view shows them, and what they throw shadows with. Materials that differ only in colours, light
/// and shine are drawn in one call: all of a footballer.
class ModelPass {
public:
    ModelPass(World& world, GpuStore& store, ShaderQueue& queue);

    /// Finds what there is to draw in a view, and what throws shadows into it if the sun shines. What is drawn next are
    /// these.
    void Gather(const View& view, const View* sun);
    void DrawShadows();
    void DrawSolid();
    void DrawOutlines();
    void DrawTransparent();

private:
    static constexpr size_t kMostMaterials = 9;  ///< in one call

    /// What shaders know of a call, as their block Drawn.
    struct Drawn {
        Mat4 place;
        Vec4 outline;
        float swell;      // of the outline
        float firstPart;  // of the mesh; it has the first material below
        float pictured;   // the one part that shows the picture
        float unused;
        std::array<Vec4, kMostMaterials> tones, glows;  // with opacity, and with shine
        BoneMatrices bones;
    };
    /// Some or all parts of a model's mesh, drawn in one call.
    struct Call {
        const Model* model;
        const SkinnedModel* body;  // the same; none without bones
        const std::shared_ptr<const Mesh>* mesh;
        const std::vector<uint32_t>* parts;  // of the whole mesh
        uint32_t first, count;
        float distance;
        size_t row = 0;                      // of its values
        bool isMatt = true;                  // all that it draws
        unsigned form = 0;                   // of the surfaces' shader
        const Material* material = nullptr;  // the first one
        std::shared_ptr<const Picture> picture{};
    };
    size_t AddRow(const Call& call);
    void Add(Model& model, const View& view, bool isSeen, bool isCaster);
    void AddSurfaces(const Call& whole);
    bool Joins(const Call& call, const Material& material, bool hasPicture, size_t part) const;
    std::shared_ptr<const Picture> PictureOf(const Material& material) const;
    const Shader& SurfaceShader(const Call& call);
    const Shader& ShadowShader(const Call& call);
    const Shader& OutlineShader(const Call& call);
    void LeaveOut(std::vector<Call>& calls, const Shader& (ModelPass::*shaderOf)(const Call&));
    void Draw(const Call& call);
    void DrawSurfaces(const std::vector<Call>& calls);
    const Bounds& BoundsOf(const std::shared_ptr<const Mesh>& mesh);

    World& world;
    GpuStore& store;
    ShaderForms surfaces, matt, shadows, outlines;
    ShaderRows<Drawn> rows{ShaderBlock::Drawn};
    std::vector<Call> solid, transparent, outlined, casters;
    std::shared_ptr<const Picture> grassTile;
    std::unordered_map<const Mesh*, std::pair<std::weak_ptr<const Mesh>, Bounds>> knownBounds;
};

}  // namespace Corvane::Engine
