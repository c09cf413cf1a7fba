#include "engine/draw/ModelPass.h"

#include <GLES3/gl3.h>

#include "engine/draw/MeshBuildQueue.h"
#include "engine/draw/Tiles.h"

namespace Corvane::Engine {

namespace {

/// The bits of a surface shader's variant, one for each name below. Matt surfaces have a shader of their own.
constexpr unsigned kSkinned = 1, kShadowed = 2, kPicture = 4, kMatt = 8, kGrass = 16;
const std::vector<std::string> kSurfaceDefines = {"SKINNED", "SHADOWED", "PICTURE", "MATT", "GRASS"};

constexpr unsigned kOutline = 2;  ///< an additional bit for the variants of the outline shader

constexpr float kLimbReach = 2;  ///< how far limbs can reach beyond the bounds of the bind pose

unsigned VariantOf(const Material& material, bool isSkinned, bool hasPicture, bool isMatt) {
    if (material.shading == Shading::Grass) return kShadowed | kMatt | kGrass;
    unsigned variant = isSkinned ? kSkinned : 0;
    if (material.shading == Shading::Lit) variant |= kShadowed;
    if (hasPicture) variant |= kPicture;
    return variant == kShadowed && isMatt ? variant | kMatt : variant;
}

bool CastsShadow(const Material& material) {
    return material.castsShadow && !material.isTransparent && material.shading != Shading::Grass;
}

Vec4 ToVec4(Color color) { return {color.r, color.g, color.b, color.a}; }

}  // namespace

ModelPass::ModelPass(World& world, GpuStore& store, ShaderQueue& queue)
    : world(world),
      store(store),
      surfaces(world.GetService<Content>(), "model.vert", "model.frag", kSurfaceDefines,
               {kShadowed | kSkinned, kShadowed | kSkinned | kPicture, kShadowed}, {0, kPicture, kShadowed | kPicture},
               queue),
      matt(world.GetService<Content>(), "matt.vert", "matt.frag", kSurfaceDefines, {kShadowed | kMatt | kGrass},
           {kShadowed | kMatt}, queue),
      shadows(world.GetService<Content>(), "model.vert", "shadow.frag", {"SKINNED"}, {0, kSkinned}, {}, queue),
      outlines(world.GetService<Content>(), "model.vert", "outline.frag", {"SKINNED", "OUTLINE"}, {kOutline},
               {kOutline | kSkinned}, queue),
      grassTile(MakeGrassTile()) {}

std::shared_ptr<const Picture> ModelPass::PictureOf(const Material& material) const {
    if (material.shading == Shading::Grass) return grassTile;
    return material.customPicture ? material.customPicture : material.picture.DisplayedValue();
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

size_t ModelPass::AddRow(const Call& call) {
    const Model& model = *call.model;
    const size_t index = rows.Add(call.skinnedModel ? sizeof(DrawUniforms) : offsetof(DrawUniforms, bones));
    DrawUniforms& row = rows[index];
    row.modelMatrix = model.GetObject().WorldMatrix();
    row.outline = ToVec4(model.outlineColor);
    row.outlineWidth = model.outline + model.outlineByDistance * call.distance;
    row.texturedPart = -1;
    if (call.skinnedModel) call.skinnedModel->GetBones(row.bones);
    return index;
}

/// True if a call can also draw this part of its model.
bool ModelPass::CanMerge(const Call& call, const Material& material, bool hasPicture, size_t part) const {
    const Material& first = *call.material;
    return first.shading == Shading::Lit && material.shading == Shading::Lit &&
           first.isTransparent == material.isTransparent && first.isTwoSided == material.isTwoSided &&
           !(hasPicture && call.picture) && part < size_t(rows[call.row].firstPart) + kMaxMaterials;
}

/// Splits a model into as few draw calls as its materials allow.
void ModelPass::AddSurfaces(const Call& whole) {
    const Model& model = *whole.model;
    const std::vector<uint32_t>& parts = *whole.parts;
    Call* call = nullptr;
    for (size_t part = 0; part < model.materials.size(); ++part) {
        const uint32_t first = part == 0 ? 0 : part - 1 < parts.size() ? parts[part - 1] : whole.count;
        const uint32_t end = part < parts.size() ? parts[part] : whole.count;
        if (first >= end) continue;
        const Material& material = model.materials[part];
        std::shared_ptr<const Picture> picture = PictureOf(material);
        // A texture of one pixel is drawn as a plain colour. Until other textures are uploaded, the colour of their
        // first pixel is used.
        const bool isPlain =
            picture && picture != grassTile && (picture->pixels.size() == 4 || !store.Prepare(picture));
        if (!call || !CanMerge(*call, material, picture && !isPlain, part)) {
            const size_t row = call ? AddRow(whole) : whole.row;
            call = &(material.isTransparent ? transparent : opaque).emplace_back(whole);
            call->row = row;
            call->first = first;
            call->material = &material;
            rows[row].firstPart = float(part);
        }
        call->count = end - call->first;
        DrawUniforms& row = rows[call->row];
        const size_t index = part - size_t(row.firstPart);
        row.colors[index] = ToVec4(material.color * model.tint * (isPlain ? picture->GetPixel(0, 0) : Color()));
        row.glows[index] = Vec4(material.glow.r, material.glow.g, material.glow.b, material.shine);
        if (picture && !isPlain) {
            row.texturedPart = float(part);
            call->picture = std::move(picture);
        }
        call->isMatt &= material.shine == 0 && !material.isTwoSided;
        call->variant = VariantOf(*call->material, whole.skinnedModel, call->picture != nullptr, call->isMatt);
    }
}

void ModelPass::Add(Model& model, const View& view, bool isSeen, bool isCaster) {
    const Vec3 position = model.GetObject().Position();
    const float distance = glm::distance(position, view.eye), pixel = view.PixelSizeAt(position);
    Call call{&model, model.As<SkinnedModel>(), nullptr, nullptr, 0, 0, distance};
    call.row = AddRow(call);
    // Selects a level of detail (0 is the finest), or a coarser one until the selected one is uploaded.
    const auto selectLevel = [&](size_t level) {
        for (; level <= model.lowerLods.size(); ++level) {
            call.mesh = level ? &model.lowerLods[level - 1].mesh : &model.mesh;
            call.parts = level ? &model.lowerLods[level - 1].parts : &model.parts;
            call.count = uint32_t((*call.mesh)->indices.size());
            if (store.Prepare(*call.mesh, *call.parts)) return true;
        }
        return false;
    };
    if (isCaster && selectLevel(model.lowerLods.size())) shadowCasters.push_back(call);
    store.hasDeferred |= isSeen && pixel < model.minPixelSize;
    const auto isFineEnough = [&](const Model::LevelOfDetail& lod) { return pixel >= lod.minPixelSize; };
    if (!isSeen || !selectLevel(size_t(std::ranges::count_if(model.lowerLods, isFineEnough)))) return;
    const size_t solidCount = opaque.size();
    AddSurfaces(call);
    if (opaque.size() > solidCount && rows[call.row].outlineWidth > 0) outlined.push_back(call);
}

const Shader& ModelPass::SurfaceShader(const Call& call) {
    return (call.variant & kMatt ? matt : surfaces).Get(call.variant);
}
const Shader& ModelPass::ShadowShader(const Call& call) { return shadows.Get(call.skinnedModel ? kSkinned : 0); }
const Shader& ModelPass::OutlineShader(const Call& call) {
    return outlines.Get(call.skinnedModel ? kOutline | kSkinned : kOutline);
}

/// Removes the calls whose shader is still being compiled.
void ModelPass::RemoveUncompiled(std::vector<Call>& calls, const Shader& (ModelPass::*shaderOf)(const Call&)) {
    const size_t late = std::erase_if(calls, [&](const Call& call) { return (this->*shaderOf)(call).IsCompiling(); });
    store.hasDeferred |= late > 0;
}

void ModelPass::Gather(const View& view, const View* sun) {
    for (auto* calls : {&opaque, &transparent, &outlined, &shadowCasters}) calls->clear();
    rows.Clear();
    world.GetService<MeshBuildQueue>().Update();
    world.ForEach<Model>([&](Model& model) {
        if (!view.Includes(model) || !model.mesh) return;
        Bounds bounds = BoundsOf(model.mesh);
        if (model.As<SkinnedModel>()) bounds = {bounds.min - kLimbReach, bounds.max + kLimbReach};
        const Mat4& place = model.GetObject().WorldMatrix();
        const bool isCaster =
            sun && std::ranges::any_of(model.materials, CastsShadow) && sun->Intersects(bounds, place);
        const bool isSeen = view.Intersects(bounds, place);
        if (isSeen || isCaster) Add(model, view, isSeen, isCaster);
    });
    if (store.canDefer) {
        for (auto* calls : {&opaque, &transparent}) RemoveUncompiled(*calls, &ModelPass::SurfaceShader);
        RemoveUncompiled(outlined, &ModelPass::OutlineShader);
        RemoveUncompiled(shadowCasters, &ModelPass::ShadowShader);
    }
    // Sort by shader variant, then by distance, because near models hide far ones. Grass comes last because it lies
    // behind everything.
    std::ranges::sort(opaque, {}, [](const Call& call) {
        return std::tuple(call.variant, call.distance, call.model->EntityId(), call.first);
    });
    std::ranges::sort(transparent, {},
                      [](const Call& call) { return std::tuple(-call.distance, call.model->EntityId(), call.first); });
    rows.Upload();
}

// ---- Drawing ----

void ModelPass::Draw(const Call& call) {
    rows.Bind(call.row);
    const bool isMirrored = glm::determinant(glm::mat3(rows[call.row].modelMatrix)) < 0;
    if (isMirrored) glFrontFace(GL_CCW);
    store.Bind(*call.mesh, *call.parts);
    store.Draw(call.first, call.count);
    if (isMirrored) glFrontFace(GL_CW);
}

void ModelPass::DrawShadows() {
    for (const Call& call : shadowCasters) {
        ShadowShader(call).Use();
        Draw(call);
    }
}

void ModelPass::DrawSurfaces(const std::vector<Call>& calls) {
    for (const Call& call : calls) {
        const Material& material = *call.material;
        const Shader& shader = SurfaceShader(call);
        shader.Use();
        for (const ShaderInput& input : InputsOf(material.shading)) {
            const auto value = material.values.find(input.name);
            shader.Set(input.name, value == material.values.end() ? input.defaultValue : value->second.value);
        }
        if (call.picture) store.Bind(call.picture);
        if (material.isTwoSided) glDisable(GL_CULL_FACE);
        Draw(call);
        if (material.isTwoSided) glEnable(GL_CULL_FACE);
    }
}

void ModelPass::DrawOpaque() { DrawSurfaces(opaque); }
void ModelPass::DrawTransparent() { DrawSurfaces(transparent); }

void ModelPass::DrawOutlines() {
    glCullFace(GL_FRONT);  // draws only the back faces of the enlarged body, which are visible around the body itself
    for (const Call& call : outlined) {
        OutlineShader(call).Use();
        Draw(call);
    }
    glCullFace(GL_BACK);
}

}  // namespace Corvane::Engine
