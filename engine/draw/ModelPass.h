#pragma once

#include <vector>

#include "engine/draw/GpuResources.h"
#include "engine/draw/Models.h"
#include "engine/draw/RenderView.h"
#include "engine/draw/Shader.h"

namespace Corvane::Engine {

/// Draws the models in a view and their shadows. Submeshes whose materials differ only in colour, glow and specular
/// strength share a draw call, for example all submeshes of a footballer.
class ModelPass {
public:
    ModelPass(World& world, GpuResources& gpuResources, ShaderQueue& queue);

    /// Collects the draw calls for the models in a view and, if `shadowView` isn't nullptr, for their shadows. Call
    /// this before the functions below.
    void CollectDrawCalls(const RenderView& view, const RenderView* shadowView);
    void DrawShadows();
    void DrawOpaque();
    void DrawOutlines();
    void DrawTransparent();

private:
    static constexpr size_t kMaxMaterials = 9;  ///< maximum number of materials per draw call

    /// The uniforms of one draw call. Must match the uniform block Drawn in the shaders.
    struct DrawUniforms {
        Mat4 modelMatrix;
        Vec4 outlineColor;
        float outlineWidth;
        float firstSubmeshIndex;     // index of the submesh that uses the first material below
        float texturedSubmeshIndex;  // index of the only submesh with a texture, or -1
        float padding;
        // w is the opacity in `colors` and the specular strength in `glows`.
        std::array<Vec4, kMaxMaterials> colors, glows;
        BoneMatrices bones;
    };
    /// A draw call for one or more submeshes of a model.
    struct DrawCall {
        const Model* model;
        const SkinnedModel* skinnedModel;  // same as `model`, or nullptr if the model has no bones
        const std::shared_ptr<const Mesh>* mesh;
        const std::vector<uint32_t>* submeshOffsets;  // all submeshes, see Model::submeshOffsets
        uint32_t firstIndex, indexCount;
        float distance;
        size_t uniformRowIndex = 0;          // index of the call's values in `uniformRows`
        bool isMatte = true;                 // true if all submeshes of the call are matte
        unsigned shaderVariant = 0;          // variant of the surface shader
        const Material* material = nullptr;  // material of the first submesh
        std::shared_ptr<const Picture> picture{};
    };
    size_t AddUniformRow(const DrawCall& call);
    void AddModel(Model& model, const RenderView& view, bool isVisible, bool castsShadow);
    void AddSurfaces(const DrawCall& whole);
    bool CanMerge(const DrawCall& call, const Material& material, bool hasPicture, size_t submeshIndex) const;
    std::shared_ptr<const Picture> PictureOf(const Material& material) const;
    const Shader& SurfaceShader(const DrawCall& call);
    const Shader& ShadowShader(const DrawCall& call);
    const Shader& OutlineShader(const DrawCall& call);
    void RemoveCallsWithoutShader(std::vector<DrawCall>& calls, const Shader& (ModelPass::*getShader)(const DrawCall&));
    void Draw(const DrawCall& call);
    void DrawSurfaces(const std::vector<DrawCall>& calls);
    const Bounds& BoundsOf(const std::shared_ptr<const Mesh>& mesh);

    World& world;
    GpuResources& gpuResources;
    ShaderVariants surfaceShaders, matteShaders, shadowShaders, outlineShaders;
    UniformRows<DrawUniforms> uniformRows{UniformBlock::Drawn};
    std::vector<DrawCall> opaqueCalls, transparentCalls, outlineCalls, shadowCalls;
    std::shared_ptr<const Picture> grassTexture;
    std::unordered_map<const Mesh*, std::pair<std::weak_ptr<const Mesh>, Bounds>> boundsCache;
};

}  // namespace Corvane::Engine
