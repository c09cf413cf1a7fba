#include "engine/draw/ModelPass.h"

#include <GLES3/gl3.h>

#include "engine/draw/MeshBuildQueue.h"
#include "engine/draw/Tiles.h"

namespace Corvane::Engine {

namespace {

/// Bit flags for the variants of surface shaders. Each bit defines the preprocessor macro at the same position in
/// kSurfaceDefines.
constexpr unsigned kSkinned = 1, kShadowed = 2, kPicture = 4, kMatte = 8, kGrass = 16;
const std::vector<std::string> kSurfaceDefines = {"SKINNED", "SHADOWED", "PICTURE", "MATT", "GRASS"};

constexpr unsigned kOutline = 2;  ///< an additional bit for the variants of the outline shader

constexpr float kLimbReach = 2;  ///< how far limbs can reach beyond the bounds of the bind pose

unsigned VariantOf(const Material& material, bool isSkinned, bool hasPicture, bool isMatte) {
    if (material.shading == Shading::Grass) return kShadowed | kMatte | kGrass;
    unsigned variant = isSkinned ? kSkinned : 0;
    if (material.shading == Shading::Lit) variant |= kShadowed;
    if (hasPicture) variant |= kPicture;
    return variant == kShadowed && isMatte ? variant | kMatte : variant;
}

bool CastsShadow(const Material& material) {
    return material.castsShadow && !material.isTransparent && material.shading != Shading::Grass;
}

Vec4 ToVec4(Color color) { return {color.r, color.g, color.b, color.a}; }

}  // namespace

ModelPass::ModelPass(World& world, GpuResources& gpuResources, ShaderQueue& queue)
    : world(world),
      gpuResources(gpuResources),
      surfaceShaders(world.GetService<Content>(), "model.vert", "model.frag", kSurfaceDefines,
                     {kShadowed | kSkinned, kShadowed | kSkinned | kPicture, kShadowed},
                     {0, kPicture, kShadowed | kPicture}, queue),
      matteShaders(world.GetService<Content>(), "matt.vert", "matt.frag", kSurfaceDefines,
                   {kShadowed | kMatte | kGrass}, {kShadowed | kMatte}, queue),
      shadowShaders(world.GetService<Content>(), "model.vert", "shadow.frag", {"SKINNED"}, {0, kSkinned}, {}, queue),
      outlineShaders(world.GetService<Content>(), "model.vert", "outline.frag", {"SKINNED", "OUTLINE"}, {kOutline},
                     {kOutline | kSkinned}, queue),
      grassTexture(MakeGrassTexture()) {}

std::shared_ptr<const Picture> ModelPass::PictureOf(const Material& material) const {
    if (material.shading == Shading::Grass) return grassTexture;
    return material.pictureOverride ? material.pictureOverride : material.picture.ValueOrPlaceholder();
}

const Bounds& ModelPass::BoundsOf(const std::shared_ptr<const Mesh>& mesh) {
    auto& [owner, bounds] = boundsCache[mesh.get()];
    if (!owner.expired()) return bounds;
    owner = mesh;
    bounds = mesh->GetBounds();
    std::erase_if(boundsCache, [](const auto& known) { return known.second.first.expired(); });
    return bounds;
}

// ---- Collecting draw calls ----

size_t ModelPass::AddUniformRow(const DrawCall& call) {
    const Model& model = *call.model;
    const size_t index = uniformRows.AddRow(call.skinnedModel ? sizeof(DrawUniforms) : offsetof(DrawUniforms, bones));
    DrawUniforms& uniforms = uniformRows[index];
    uniforms.modelMatrix = model.GetObject().WorldMatrix();
    uniforms.outlineColor = ToVec4(model.outlineColor);
    uniforms.outlineWidth = model.outlineWidth + model.outlineWidthPerDistance * call.distance;
    uniforms.texturedSubmeshIndex = -1;
    if (call.skinnedModel) call.skinnedModel->ComputeSkinningMatrices(uniforms.bones);
    return index;
}

/// Whether submesh `submeshIndex` of the same model can be added to the draw call.
bool ModelPass::CanMerge(const DrawCall& call, const Material& material, bool hasPicture, size_t submeshIndex) const {
    const Material& first = *call.material;
    return first.shading == Shading::Lit && material.shading == Shading::Lit &&
           first.isTransparent == material.isTransparent && first.isTwoSided == material.isTwoSided &&
           !(hasPicture && call.picture) &&
           submeshIndex < size_t(uniformRows[call.uniformRowIndex].firstSubmeshIndex) + kMaxMaterials;
}

/// Adds the draw calls for a model's surfaces. Submeshes with compatible materials share a draw call.
void ModelPass::AddSurfaces(const DrawCall& whole) {
    const Model& model = *whole.model;
    const std::vector<uint32_t>& submeshOffsets = *whole.submeshOffsets;
    DrawCall* call = nullptr;
    for (size_t submesh = 0; submesh < model.materials.size(); ++submesh) {
        const uint32_t first = submesh == 0                          ? 0
                               : submesh - 1 < submeshOffsets.size() ? submeshOffsets[submesh - 1]
                                                                     : whole.indexCount;
        const uint32_t end = submesh < submeshOffsets.size() ? submeshOffsets[submesh] : whole.indexCount;
        if (first >= end) continue;
        const Material& material = model.materials[submesh];
        std::shared_ptr<const Picture> picture = PictureOf(material);
        // Use the colour of the first pixel instead of the texture if the texture has only one pixel or isn't uploaded
        // yet.
        const bool isPlain =
            picture && picture != grassTexture && (picture->pixels.size() == 4 || !gpuResources.TryUpload(picture));
        if (!call || !CanMerge(*call, material, picture && !isPlain, submesh)) {
            const size_t uniformsIndex = call ? AddUniformRow(whole) : whole.uniformRowIndex;
            call = &(material.isTransparent ? transparentCalls : opaqueCalls).emplace_back(whole);
            call->uniformRowIndex = uniformsIndex;
            call->firstIndex = first;
            call->material = &material;
            uniformRows[uniformsIndex].firstSubmeshIndex = float(submesh);
        }
        call->indexCount = end - call->firstIndex;
        DrawUniforms& uniforms = uniformRows[call->uniformRowIndex];
        const size_t index = submesh - size_t(uniforms.firstSubmeshIndex);
        uniforms.colors[index] = ToVec4(material.color * model.tint * (isPlain ? picture->GetPixel(0, 0) : Color()));
        uniforms.glows[index] = Vec4(material.glow.r, material.glow.g, material.glow.b, material.specularStrength);
        if (picture && !isPlain) {
            uniforms.texturedSubmeshIndex = float(submesh);
            call->picture = std::move(picture);
        }
        call->isMatte &= material.specularStrength == 0 && !material.isTwoSided;
        call->shaderVariant = VariantOf(*call->material, whole.skinnedModel, call->picture != nullptr, call->isMatte);
    }
}

void ModelPass::AddModel(Model& model, const RenderView& view, bool isVisible, bool castsShadow) {
    const Vec3 position = model.GetObject().Position();
    const float distance = glm::distance(position, view.cameraPosition), pixel = view.PixelSizeAt(position);
    DrawCall call{&model, model.As<SkinnedModel>(), nullptr, nullptr, 0, 0, distance};
    call.uniformRowIndex = AddUniformRow(call);
    // Selects a level of detail (0 is the finest). If it isn't uploaded yet, falls back to a coarser one.
    const auto selectLevel = [&](size_t level) {
        for (; level <= model.lowerDetailLevels.size(); ++level) {
            call.mesh = level ? &model.lowerDetailLevels[level - 1].mesh : &model.mesh;
            call.submeshOffsets = level ? &model.lowerDetailLevels[level - 1].submeshOffsets : &model.submeshOffsets;
            call.indexCount = uint32_t((*call.mesh)->indices.size());
            if (gpuResources.TryUpload(*call.mesh, *call.submeshOffsets)) return true;
        }
        return false;
    };
    if (castsShadow && selectLevel(model.lowerDetailLevels.size())) shadowCalls.push_back(call);
    gpuResources.hasDeferredUploads |= isVisible && pixel < model.minWorldUnitsPerPixel;
    const auto isFineEnough = [&](const Model::LevelOfDetail& lod) { return pixel >= lod.minWorldUnitsPerPixel; };
    if (!isVisible || !selectLevel(size_t(std::ranges::count_if(model.lowerDetailLevels, isFineEnough)))) return;
    const size_t solidCount = opaqueCalls.size();
    AddSurfaces(call);
    if (opaqueCalls.size() > solidCount && uniformRows[call.uniformRowIndex].outlineWidth > 0)
        outlineCalls.push_back(call);
}

const Shader& ModelPass::SurfaceShader(const DrawCall& call) {
    return (call.shaderVariant & kMatte ? matteShaders : surfaceShaders).GetShader(call.shaderVariant);
}
const Shader& ModelPass::ShadowShader(const DrawCall& call) {
    return shadowShaders.GetShader(call.skinnedModel ? kSkinned : 0);
}
const Shader& ModelPass::OutlineShader(const DrawCall& call) {
    return outlineShaders.GetShader(call.skinnedModel ? kOutline | kSkinned : kOutline);
}

/// Removes draw calls whose shader is still being compiled.
void ModelPass::RemoveCallsWithoutShader(std::vector<DrawCall>& calls,
                                         const Shader& (ModelPass::*getShader)(const DrawCall&)) {
    const size_t late =
        std::erase_if(calls, [&](const DrawCall& call) { return (this->*getShader)(call).IsCompiling(); });
    gpuResources.hasDeferredUploads |= late > 0;
}

void ModelPass::CollectDrawCalls(const RenderView& view, const RenderView* shadowView) {
    for (auto* calls : {&opaqueCalls, &transparentCalls, &outlineCalls, &shadowCalls}) calls->clear();
    uniformRows.Clear();
    world.GetService<MeshBuildQueue>().Update();
    world.ForEach<Model>([&](Model& model) {
        if (!view.ShouldDraw(model) || !model.mesh) return;
        Bounds bounds = BoundsOf(model.mesh);
        if (model.As<SkinnedModel>()) bounds = {bounds.min - kLimbReach, bounds.max + kLimbReach};
        const Mat4& place = model.GetObject().WorldMatrix();
        const bool castsShadow =
            shadowView && std::ranges::any_of(model.materials, CastsShadow) && shadowView->Intersects(bounds, place);
        const bool isVisible = view.Intersects(bounds, place);
        if (isVisible || castsShadow) AddModel(model, view, isVisible, castsShadow);
    });
    if (gpuResources.canDeferUploads) {
        for (auto* calls : {&opaqueCalls, &transparentCalls})
            RemoveCallsWithoutShader(*calls, &ModelPass::SurfaceShader);
        RemoveCallsWithoutShader(outlineCalls, &ModelPass::OutlineShader);
        RemoveCallsWithoutShader(shadowCalls, &ModelPass::ShadowShader);
    }
    // Sort by shader variant to reduce state changes, then from front to back to reduce overdraw. Grass comes last,
    // because it lies behind everything else.
    std::ranges::sort(opaqueCalls, {}, [](const DrawCall& call) {
        return std::tuple(call.shaderVariant, call.distance, call.model->EntityId(), call.firstIndex);
    });
    std::ranges::sort(transparentCalls, {}, [](const DrawCall& call) {
        return std::tuple(-call.distance, call.model->EntityId(), call.firstIndex);
    });
    uniformRows.Upload();
}

// ---- Drawing ----

void ModelPass::Draw(const DrawCall& call) {
    uniformRows.BindRow(call.uniformRowIndex);
    const bool isMirrored = glm::determinant(glm::mat3(uniformRows[call.uniformRowIndex].modelMatrix)) < 0;
    if (isMirrored) glFrontFace(GL_CCW);
    gpuResources.Bind(*call.mesh, *call.submeshOffsets);
    gpuResources.Draw(call.firstIndex, call.indexCount);
    if (isMirrored) glFrontFace(GL_CW);
}

void ModelPass::DrawShadows() {
    for (const DrawCall& call : shadowCalls) {
        ShadowShader(call).Use();
        Draw(call);
    }
}

void ModelPass::DrawSurfaces(const std::vector<DrawCall>& calls) {
    for (const DrawCall& call : calls) {
        const Material& material = *call.material;
        const Shader& shader = SurfaceShader(call);
        shader.Use();
        for (const ShaderInput& input : InputsOf(material.shading)) {
            const auto value = material.shaderInputs.find(input.name);
            shader.SetUniform(input.name,
                              value == material.shaderInputs.end() ? input.defaultValue : value->second.value);
        }
        if (call.picture) gpuResources.Bind(call.picture);
        if (material.isTwoSided) glDisable(GL_CULL_FACE);
        Draw(call);
        if (material.isTwoSided) glEnable(GL_CULL_FACE);
    }
}

void ModelPass::DrawOpaque() { DrawSurfaces(opaqueCalls); }
void ModelPass::DrawTransparent() { DrawSurfaces(transparentCalls); }

void ModelPass::DrawOutlines() {
    glCullFace(GL_FRONT);  // draws only the back faces of the enlarged body, which are visible around the body itself
    for (const DrawCall& call : outlineCalls) {
        OutlineShader(call).Use();
        Draw(call);
    }
    glCullFace(GL_BACK);
}

}  // namespace Corvane::Engine
