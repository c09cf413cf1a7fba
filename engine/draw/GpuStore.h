#pragma once

#include <map>
#include <memory>
#include <span>

#include "engine/content/Picture.h"
#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

/// What the graphics chip holds of meshes and pictures. Each is sent once and goes when nobody else has it any more.
class GpuStore {
public:
    GpuStore();
    ~GpuStore();

    /// Binds a mesh for drawing.
    void Bind(const std::shared_ptr<const Mesh>& mesh);
    /// Binds a picture to a texture unit; a white one when there is none.
    void Bind(const std::shared_ptr<const Picture>& picture, int unit);
    /// Lets go of what nobody uses; once in a while is enough.
    void Sweep();

    /// Sends vertices that live for one frame and binds them.
    void BindStream(std::span<const MeshVertex> vertices, std::span<const uint32_t> indices);

private:
    struct GpuMesh {
        std::weak_ptr<const Mesh> owner;
        unsigned array = 0, vertices = 0, indices = 0;
    };
    struct GpuPicture {
        std::weak_ptr<const Picture> owner;
        unsigned texture = 0;
    };
    static GpuMesh Make();
    static void Delete(const GpuMesh& mesh);

    std::map<const Mesh*, GpuMesh> meshes;
    std::map<const Picture*, GpuPicture> pictures;
    GpuMesh stream;
    unsigned white = 0;
};

}  // namespace Corvane::Engine
