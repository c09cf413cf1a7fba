#pragma once

#include "engine/draw/Effects.h"
#include "engine/draw/GpuStore.h"
#include "engine/draw/Shader.h"
#include "engine/draw/Spots.h"
#include "engine/draw/View.h"

namespace Corvane::Engine {

/// The position of an effect in the drawing order. Effects on descendants of a canvas (Canvas) are drawn in front of
/// the camera's canvases, all others (World) behind them.
enum class EffectLayer { World, Canvas };

/// Draws lines, trails, particles and spots.
class EffectPass {
public:
    EffectPass(World& world, GpuStore& store, ShaderQueue& queue);
    void Draw(const View& view, EffectLayer layer);
    void DrawSpots(const View& view);

private:
    void AddLine(const Line& line, const View& view);
    void AddTrail(const Trail& trail, const View& view);
    void AddParticles(const Emitter& emitter, const View& view);
    /// Adds the triangles of a ribbon that runs through the points in `strip`.
    void AddStrip(const View& view, bool liesFlat, bool isClosed);
    void Flush(unsigned variant);

    struct StripPoint {
        Vec3 position;
        float width;
        Color color;
    };
    World& world;
    GpuStore& store;
    ShaderVariants shaders;
    std::vector<StripPoint> strip;
    std::vector<Spot> spots;
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;
};

}  // namespace Corvane::Engine
