#pragma once

#include <vector>

#include "engine/draw/Effects.h"
#include "engine/draw/GpuStore.h"
#include "engine/draw/Models.h"
#include "engine/draw/Shader.h"

namespace Corvane::Engine {

struct DrawStatistics {
    int drawCalls = 0, triangles = 0;
    float milliseconds = 0;  ///< our own work on the processor for the last frame
};

/// Draws what stands in the world as one camera sees it: sky, models, crowds, outlines, lines and particles.
class ModelPass {
public:
    ModelPass(World& world, GpuStore& store, DrawStatistics& statistics);
    ~ModelPass();

    /// The sun's view of what lies before this camera. Changes the target of drawing.
    void DrawShadows(const Camera& camera);
    void Draw(const Camera& camera, bool drawsSky);

private:
    struct Part {
        const Model* model;
        const Material* material;
        std::shared_ptr<const Mesh> mesh;
        uint32_t first, count;
        float distance;
    };
    void Gather(const Camera& camera);
    void DrawSky(const Camera& camera) const;
    void DrawParts(const std::vector<Part>& parts);
    void DrawPart(const Part& part, const Shader& shader);
    void DrawCrowds();
    void DrawOutlines();
    void DrawEffects(const Camera& camera);
    void SetLight(const Shader& shader, const Camera& camera) const;
    const Bounds& BoundsOf(const std::shared_ptr<const Mesh>& mesh);
    void Stroke(std::span<const Vec3> points, std::span<const float> widths, std::span<const Color> colors, Vec3 eye, bool liesFlat);

    World& world;
    GpuStore& store;
    DrawStatistics& statistics;
    Shader still, skinned, crowd, stillShadow, skinnedShadow, outline, skinnedOutline, sky, plain;
    std::vector<Part> solid, clear;
    std::map<const Mesh*, std::pair<std::weak_ptr<const Mesh>, Bounds>> knownBounds;
    struct CrowdBuffer {
        unsigned buffer = 0;
        uint32_t version = 0;
    };
    std::map<uint64_t, CrowdBuffer> crowds;
    unsigned shadowMap = 0, shadowTarget = 0;
    Mat4 shadowMatrix{1};
    Mat4 viewProjection{1};
    BoneMatrices bones;
    bool hasShadows = false;
    const Daylight* daylight = nullptr;
    std::vector<MeshVertex> vertices;  // of lines and particles
    std::vector<uint32_t> indices;
    std::vector<Vec3> points;
    std::vector<float> widths;
    std::vector<Color> colors;
};

}  // namespace Corvane::Engine
