#pragma once

#include "engine/draw/GpuStore.h"
#include "engine/draw/Models.h"
#include "engine/draw/Shader.h"
#include "engine/draw/View.h"

namespace Corvane::Engine {

/// Draws crowds with instancing. Blocks of people outside the view are culled.
class CrowdPass {
public:
    CrowdPass(World& world, GpuStore& gpuResources, ShaderQueue& queue);
    ~CrowdPass();
    void Draw(const View& view);

private:
    struct Block {
        Bounds bounds;
        int firstPerson, personCount;
    };
    struct CrowdBuffer {
        Ref<Crowd> owner;
        unsigned buffer = 0;
        uint32_t version = 0;
        float maxHeight = 1;  // highest y coordinate in the crowd
        std::vector<Block> blocks;
    };
    CrowdBuffer& BufferOf(Crowd& crowd);
    static void UploadPeople(CrowdBuffer& crowdBuffer, const Crowd& crowd);

    World& world;
    GpuStore& store;
    ShaderVariants shaders;
    std::map<uint64_t, CrowdBuffer> crowdBuffers;
};

}  // namespace Corvane::Engine
