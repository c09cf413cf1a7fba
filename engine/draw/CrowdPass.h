#pragma once

#include "engine/draw/GpuResources.h"
#include "engine/draw/Models.h"
#include "engine/draw/RenderView.h"
#include "engine/draw/Shader.h"

namespace Corvane::Engine {

/// Draws crowds with instancing. Blocks of people outside the view are culled.
class CrowdPass {
public:
    CrowdPass(World& world, GpuResources& gpuResources, ShaderQueue& queue);
    ~CrowdPass();
    /// Call this before the first draw call of a frame.
    void FinishShaders() { shaders.FinishCompiledVariants(); }
    void Draw(const RenderView& view);

private:
    struct CullingBlock {
        Bounds bounds;
        int firstPersonIndex, personCount;
    };
    struct CrowdBuffer {
        Ref<Crowd> crowd;
        unsigned instanceBuffer = 0;
        uint32_t uploadedPeopleVersion = 0;
        float maxY = 1;  // highest y coordinate in the crowd
        std::vector<CullingBlock> blocks;
    };
    CrowdBuffer& UpdateBuffer(Crowd& crowd);
    static void UploadPeople(CrowdBuffer& crowdBuffer, const Crowd& crowd);

    World& world;
    GpuResources& gpuResources;
    ShaderVariants shaders;
    std::map<uint64_t, CrowdBuffer> crowdBuffers;
};

}  // namespace Corvane::Engine
