#pragma once

#include <memory>
#include <span>
#include <unordered_map>

#include "engine/content/Picture.h"
#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

struct DrawStatistics {
    int drawCalls = 0, triangles = 0;
    size_t sentBytes = 0;    ///< of what could wait
    int drawnLetters = 0;    ///< that were new
    float milliseconds = 0;  ///< our own work on the processor for the last frame
};

/// What the graphics chip holds of meshes and pictures. Each is sent once and goes when nobody else has it any more.
class GpuStore {
public:
    GpuStore();
    ~GpuStore();

    /// Binds a mesh for drawing. `parts` are those of its model, which share no vertices: shaders are told the part
    /// that each vertex belongs to.
    void Bind(const std::shared_ptr<const Mesh>& mesh, std::span<const uint32_t> parts = {});
    /// Binds a picture as what shaders call `picture`, its colours multiplied with their opacity. One without pixels is
    /// drawn into by the chip itself. Answers its texture.
    unsigned Bind(const std::shared_ptr<const Picture>& picture);
    // These send what can be shown a little later, a part of it for each picture of the screen. They answer whether it
    // can be bound without a stumble; always, if nobody has patience.
    bool Prepare(const std::shared_ptr<const Mesh>& mesh, std::span<const uint32_t> parts = {});
    bool Prepare(const std::shared_ptr<const Picture>& picture);
    bool isPatient = false;
    bool isAwaited = false;  ///< nothing else is shown meanwhile: more is sent at once
    bool isWaiting = false;  ///< for something that was not sent yet
    /// Whether a picture was bound before.
    bool Knows(const std::shared_ptr<const Picture>& picture) const;
    /// Lets go of what nobody uses; once in a while is enough, and after a scene has gone.
    void Sweep();

    /// Sends vertices that live for one frame and binds them.
    void BindStream(std::span<const MeshVertex> vertices, std::span<const uint32_t> indices);
    /// Draws a stretch of the bound triangles, once or for each of some copies.
    void Draw(uint32_t firstIndex, uint32_t count, int copies = 1);

    DrawStatistics statistics;

private:
    struct GpuMesh {
        std::weak_ptr<const Mesh> owner;
        unsigned array = 0, vertices = 0, indices = 0;
    };
    struct GpuPicture {
        std::weak_ptr<const Picture> owner;
        unsigned texture = 0;
        int sent = 0;  // rows
    };
    GpuPicture& Find(const std::shared_ptr<const Picture>& picture);
    void Send(GpuPicture& gpu, const Picture& picture, int rows);
    /// True if a picture of the screen has sent as much as it may.
    bool MustWait() { return statistics.sentBytes >= MostBytes() && (isWaiting = true); }
    size_t MostBytes() const { return isAwaited ? 2 << 20 : 384 << 10; }
    GpuMesh Make();
    void BindArray(unsigned array);
    void Delete(const GpuMesh& mesh);

    std::unordered_map<const Mesh*, GpuMesh> meshes;
    std::unordered_map<const Picture*, GpuPicture> pictures;
    unsigned boundArray = 0;
    GpuMesh stream;
};

}  // namespace Corvane::Engine
