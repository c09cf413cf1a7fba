#pragma once

#include <memory>
#include <span>
#include <unordered_map>

#include "engine/content/Picture.h"
#include "engine/draw/Mesh.h"

namespace Corvane::Engine {

struct DrawStatistics {
    int drawCalls = 0, triangles = 0;
    size_t uploadedBytes = 0;    ///< size of the data uploaded by TryUpload() in this frame
    int rasterizedGlyphs = 0;    ///< glyphs whose distance field wasn't ready when they were needed
    float drawMilliseconds = 0;  ///< CPU time spent on drawing the last frame
};

/// Owns the meshes and textures on the GPU. Each is uploaded once and freed after its last owner is gone.
class GpuResources {
public:
    GpuResources();
    ~GpuResources();

    /// Binds a mesh for drawing, and uploads it if necessary. If `submeshOffsets` isn't empty (see
    /// Model::submeshOffsets), shaders receive the submesh index of each vertex, so submeshes must not share vertices.
    void Bind(const std::shared_ptr<const Mesh>& mesh, std::span<const uint32_t> submeshOffsets = {});
    /// Binds an image as the texture `picture` in shaders, and uploads it if necessary. Returns the OpenGL texture. An
    /// image without pixels gets a texture that the GPU can render into.
    unsigned Bind(const std::shared_ptr<const Picture>& picture);
    // Uploads a mesh, or some rows of an image, unless this frame has used up its upload budget. Returns true once the
    // mesh or image can be bound without causing a long frame. Always returns true if `canDeferUploads` is false.
    bool TryUpload(const std::shared_ptr<const Mesh>& mesh, std::span<const uint32_t> submeshOffsets = {});
    bool TryUpload(const std::shared_ptr<const Picture>& picture);
    bool canDeferUploads = false;
    bool allowsLongFrame = false;     ///< true while a loading screen is up, so that more is uploaded per frame
    bool hasDeferredUploads = false;  ///< true if something wasn't drawn because it isn't ready yet
    /// Whether an image already has a texture.
    bool HasTexture(const std::shared_ptr<const Picture>& picture) const;
    /// Frees unused meshes and textures. Call this periodically, and after unloading a scene.
    void FreeUnusedResources();

    /// Uploads and binds geometry that is only used in this frame.
    void BindTransientGeometry(std::span<const MeshVertex> vertices, std::span<const uint32_t> indices);
    /// Draws `indexCount` indices of the bound geometry, starting at `firstIndex`. `instanceCount` is the number of
    /// instances.
    void Draw(uint32_t firstIndex, uint32_t indexCount, int instanceCount = 1);

    DrawStatistics statistics;

private:
    struct GpuMesh {
        std::weak_ptr<const Mesh> mesh;
        unsigned vertexArray = 0, vertexBuffer = 0, indexBuffer = 0;
    };
    struct GpuTexture {
        std::weak_ptr<const Picture> picture;
        unsigned texture = 0;
        int uploadedRowCount = 0;  // number of rows uploaded so far
    };
    GpuTexture& BindOrCreateTexture(const std::shared_ptr<const Picture>& picture);
    void UploadRows(GpuTexture& gpuTexture, const Picture& picture, int maxRows);
    /// Whether this frame has used up its upload budget. If so, also sets `hasDeferredUploads`.
    bool DeferIfOverBudget() { return statistics.uploadedBytes >= UploadBudget() && (hasDeferredUploads = true); }
    size_t UploadBudget() const { return allowsLongFrame ? 2 << 20 : 384 << 10; }
    GpuMesh CreateMesh();
    void BindVertexArray(unsigned vertexArray);
    void Delete(const GpuMesh& mesh);

    std::unordered_map<const Mesh*, GpuMesh> meshes;
    std::unordered_map<const Picture*, GpuTexture> textures;
    unsigned boundVertexArray = 0;
    GpuMesh transientGeometry;
};

}  // namespace Corvane::Engine
