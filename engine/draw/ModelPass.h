#pragma once

#include <vector>

#include "engine/draw/GpuStore.h"
#include "engine/draw/Models.h"
#include "engine/draw/Shader.h"
#include "engine/draw/View.h"

namespace Corvane::Engine {

/// Draws models as one view shows them, and what they throw shadows with.
class ModelPass {
public:
    ModelPass(World& world, GpuStore& store);

    void DrawShadows(const View& sun);
    /// Finds what there is to draw in a view. What is drawn next are these.
    void Gather(const View& view);
    void DrawSolid();
    void DrawOutlines();
    void DrawTransparent();

private:
    /// A stretch of a mesh in one material.
    struct Part {
        const Model* model;
        const Material* material;  // none for all of them at once
        const std::shared_ptr<const Mesh>* mesh;
        uint32_t first, count;
        float distance;
        int pose;  // place in `poses`, below 0 for what has no bones
    };
    template <class Add>
    void EachSeen(const View& view, Add&& add);
    void AddParts(const Model& model, const View& view, int pose);
    void SendPoses();
    void Draw(const Part& part, const Shader& shader);
    void DrawSurfaces(const std::vector<Part>& parts);
    const Bounds& BoundsOf(const std::shared_ptr<const Mesh>& mesh);

    World& world;
    GpuStore& store;
    ShaderForms surfaces, shadows, outlines;
    ShaderBlock poseBlock{ShaderBlock::Pose, sizeof(BoneMatrices)};
    /// Bones of one body; blocks of a buffer begin at whole multiples of 256 bytes.
    struct alignas(256) PosedBody {
        BoneMatrices bones;
    };
    std::vector<PosedBody> poses;
    std::vector<Part> solid, transparent, casters;
    std::shared_ptr<const Picture> grassTile;
    std::unordered_map<const Mesh*, std::pair<std::weak_ptr<const Mesh>, Bounds>> knownBounds;
};

}  // namespace Corvane::Engine
