/*
 * Keeps OpenGL copies of meshes and images, looked up by the address of their source. A weak
 * pointer in each entry tells whether that source still lives, which guards against a new object
 * at an old address. Bind() uploads whatever is still needed at once, while TryUpload() works
 * within a budget of bytes per frame and answers false when the caller has to wait. Vertex arrays
 * are bound through one function that remembers the current one. An OpenGL context must be current
 * throughout, from the constructor to the destructor.
 */
#include "engine/draw/GpuResources.h"

#include <cstddef>

#include <GLES3/gl3.h>

#include "engine/draw/Shader.h"

namespace Corvane::Engine {

namespace {

// CreateMesh() sets up attributes 0 to 5 for every mesh. This one is enabled only for meshes
// uploaded with submesh offsets.
constexpr GLuint kSubmeshAttribute = 8;

// OpenGL takes the offset of an attribute within its buffer as a pointer. It is measured on a real
// vertex, because offsetof can't take a pointer to member.
template <class T>
const void* Offset(T MeshVertex::*field) {
    static const MeshVertex vertex{};
    return reinterpret_cast<const void*>(reinterpret_cast<const char*>(&(vertex.*field)) -
                                         reinterpret_cast<const char*>(&vertex));
}

constexpr size_t kBytesPerUpload = 64 << 10;

// Expects four bytes per pixel with alpha last, hence the start at 3.
bool IsOpaque(std::span<const uint8_t> pixels) {
    for (size_t i = 3; i < pixels.size(); i += 4) {
        if (pixels[i] != 255) return false;
    }
    return true;
}

/// Uploads the rows of an image from `from` to `end` (exclusive). Premultiplies alpha, so that the colour of
/// transparent pixels doesn't bleed into their neighbours. Works in small chunks, because copying a large image at once
/// would be slow.
void SendRows(const Picture& picture, int from, int end) {
    const size_t row = size_t(picture.width) * 4;
    // An image 1024 pixels wide has rows of 4096 bytes, so 16 go up at a time. A row of more than
    // 64 KiB still goes up whole, since a count of 0 would keep the loop from advancing.
    const int rowsPerUpload = int(std::max<size_t>(kBytesPerUpload / row, 1));
    std::vector<uint8_t> rows;
    for (int y = from; y < end; y += rowsPerUpload) {
        const int count = std::min(rowsPerUpload, end - y);
        auto pixels = std::span(picture.pixels).subspan(row * size_t(y), row * size_t(count));
        // Opaque chunks go up straight from the image. Only the others are copied, as the image
        // itself is const.
        if (!IsOpaque(pixels)) {
            rows.assign(pixels.begin(), pixels.end());
            for (size_t i = 0; i < rows.size(); i += 4) {
                const unsigned opacity = rows[i + 3];
                if (opacity == 255) continue;
                // Adding 127 rounds to the nearest value: colour 200 at opacity 128 gives 25727 /
                // 255 = 100.
                for (size_t c = i; c < i + 3; ++c) rows[c] = uint8_t((rows[c] * opacity + 127) / 255);
            }
            pixels = rows;
        }
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, y, picture.width, count, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    }
}

// With offsets {0, 36} and 60 indices, the vertices of indices 0 to 35 get 1 and those of 36 to 59
// get 2. A vertex that no index uses keeps 0. If two submeshes shared a vertex, the later one
// would win.
std::vector<float> SubmeshIndexPerVertex(const Mesh& mesh, std::span<const uint32_t> submeshOffsets) {
    std::vector<float> submeshOfVertex(mesh.vertices.size());
    for (size_t submesh = 0; submesh < submeshOffsets.size(); ++submesh) {
        const size_t end = submesh + 1 < submeshOffsets.size() ? submeshOffsets[submesh + 1] : mesh.indices.size();
        for (size_t i = submeshOffsets[submesh]; i < end; ++i) submeshOfVertex[mesh.indices[i]] = float(submesh + 1);
    }
    return submeshOfVertex;
}

// Reserves storage without filling it, and leaves the texture bound for the upload that follows.
unsigned MakeTexture(const Picture& picture) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, picture.width, picture.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    const bool hasPixels = !picture.pixels.empty();
    // An image without pixels never gets mipmaps from UploadRows(), and a mipmap filter would make
    // its texture incomplete, so that it couldn't be sampled.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasPixels ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    const GLint wrap = picture.isTileable ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    // Use anisotropic filtering for repeating textures such as grass, which would otherwise look blurred at shallow
    // angles.
    constexpr GLenum kMaxAnisotropy = 0x84FE;  // GL_TEXTURE_MAX_ANISOTROPY_EXT
    static const bool hasAnisotropy = HasExtension("GL_EXT_texture_filter_anisotropic");
    if (picture.isTileable && picture.width > 1 && hasAnisotropy) glTexParameterf(GL_TEXTURE_2D, kMaxAnisotropy, 2);
    return texture;
}

}  // namespace

// `boundVertexArray` must stay declared before `transientGeometry`: CreateMesh() reads and sets it
// while the latter is being initialized.
GpuResources::GpuResources() : transientGeometry(CreateMesh()) {}

GpuResources::~GpuResources() {
    for (const auto& [mesh, gpu] : meshes) Delete(gpu);
    for (const auto& [picture, gpu] : textures) glDeleteTextures(1, &gpu.texture);
    Delete(transientGeometry);
}

GpuResources::GpuMesh GpuResources::CreateMesh() {
    GpuMesh gpu;
    glGenVertexArrays(1, &gpu.vertexArray);
    // Must come before the buffers are bound, because the vertex array records the index buffer
    // and the attribute pointers. Each pointer also captures the vertex buffer bound at that
    // moment.
    BindVertexArray(gpu.vertexArray);
    glGenBuffers(1, &gpu.vertexBuffer);
    glGenBuffers(1, &gpu.indexBuffer);
    glBindBuffer(GL_ARRAY_BUFFER, gpu.vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, gpu.indexBuffer);
    constexpr GLsizei kStride = sizeof(MeshVertex);
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, kStride, Offset(&MeshVertex::position));
    glVertexAttribPointer(1, 3, GL_FLOAT, GL_FALSE, kStride, Offset(&MeshVertex::normal));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, kStride, Offset(&MeshVertex::uv));
    glVertexAttribPointer(3, 4, GL_FLOAT, GL_FALSE, kStride, Offset(&MeshVertex::color));
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, kStride, Offset(&MeshVertex::bones));
    // Normalized, so a weight byte of 255 reaches the shader as 1.0, whereas the bone numbers
    // above stay integers.
    glVertexAttribPointer(5, 4, GL_UNSIGNED_BYTE, GL_TRUE, kStride, Offset(&MeshVertex::weights));
    for (GLuint attribute = 0; attribute < 6; ++attribute) glEnableVertexAttribArray(attribute);
    return gpu;
}

void GpuResources::BindVertexArray(unsigned vertexArray) {
    // Skips redundant binds. This relies on no other code binding a vertex array in the same
    // context behind its back.
    if (std::exchange(boundVertexArray, vertexArray) != vertexArray) glBindVertexArray(vertexArray);
}

void GpuResources::Delete(const GpuMesh& mesh) {
    // OpenGL may hand out a deleted name again. If it were still remembered as bound, the bind of
    // the new array would be skipped.
    if (boundVertexArray == mesh.vertexArray) BindVertexArray(0);
    glDeleteVertexArrays(1, &mesh.vertexArray);
    glDeleteBuffers(1, &mesh.vertexBuffer);
    glDeleteBuffers(1, &mesh.indexBuffer);
}

void GpuResources::Bind(const std::shared_ptr<const Mesh>& mesh, std::span<const uint32_t> submeshOffsets) {
    // A new entry has an empty weak pointer, which counts as expired, so it takes the same path as
    // a stale one. For a mesh that is already uploaded, `submeshOffsets` has no effect.
    GpuMesh& gpu = meshes[mesh.get()];
    if (!gpu.mesh.expired()) return BindVertexArray(gpu.vertexArray);
    if (gpu.vertexArray) Delete(gpu);  // frees the buffers of a deleted mesh that had the same address
    gpu = CreateMesh();
    gpu.mesh = mesh;
    const std::vector<float> submeshOfVertex =
        submeshOffsets.empty() ? std::vector<float>() : SubmeshIndexPerVertex(*mesh, submeshOffsets);
    const auto size = GLsizeiptr(mesh->vertices.size() * sizeof(MeshVertex)),
               submeshBytes = GLsizeiptr(submeshOfVertex.size() * 4);
    // The buffer holds all vertices, then one float per vertex for the submesh. With that second
    // block, the size exceeds the vertex data, so space is only reserved here and both parts are
    // filled in below.
    glBufferData(GL_ARRAY_BUFFER, size + submeshBytes, submeshOfVertex.empty() ? mesh->vertices.data() : nullptr,
                 GL_STATIC_DRAW);
    if (!submeshOfVertex.empty()) {
        glBufferSubData(GL_ARRAY_BUFFER, 0, size, mesh->vertices.data());
        glBufferSubData(GL_ARRAY_BUFFER, size, submeshBytes, submeshOfVertex.data());
        glVertexAttribPointer(kSubmeshAttribute, 1, GL_FLOAT, GL_FALSE, 0, reinterpret_cast<const void*>(size));
        glEnableVertexAttribArray(kSubmeshAttribute);
    }
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(mesh->indices.size() * 4), mesh->indices.data(), GL_STATIC_DRAW);
}

bool GpuResources::TryUpload(const std::shared_ptr<const Mesh>& mesh, std::span<const uint32_t> submeshOffsets) {
    // True without uploading anything: the later Bind() does the work.
    if (!canDeferUploads) return true;
    const auto known = meshes.find(mesh.get());
    if (known != meshes.end() && !known->second.mesh.expired()) return true;
    if (DeferIfOverBudget()) return false;
    Bind(mesh, submeshOffsets);
    // A mesh goes up whole, so it may overshoot the budget. With 300,000 of 393,216 bytes used, a
    // mesh of 1 MB is still sent, and the next request has to wait.
    statistics.uploadedBytes += mesh->vertices.size() * sizeof(MeshVertex) + mesh->indices.size() * sizeof(uint32_t);
    return true;
}

/// Finds or creates the texture of an image, and binds it. Some of its rows may not be uploaded yet.
GpuResources::GpuTexture& GpuResources::BindOrCreateTexture(const std::shared_ptr<const Picture>& picture) {
    GpuTexture& gpu = textures[picture.get()];
    if (gpu.picture.expired()) {
        if (gpu.texture) glDeleteTextures(1, &gpu.texture);
        // Starting an image without pixels at its full height marks it as complete, so
        // UploadRows() never reads its empty data.
        gpu = {picture, MakeTexture(*picture), picture->pixels.empty() ? picture->height : 0};
    } else {
        glBindTexture(GL_TEXTURE_2D, gpu.texture);
    }
    return gpu;
}

/// Uploads up to `maxRows` more rows of an image to the bound texture.
void GpuResources::UploadRows(GpuTexture& gpuTexture, const Picture& picture, int maxRows) {
    const int end = std::min(gpuTexture.uploadedRowCount + maxRows, picture.height);
    // Also keeps the mipmaps from being generated again on each bind of a finished image.
    if (gpuTexture.uploadedRowCount == end) return;
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    SendRows(picture, std::exchange(gpuTexture.uploadedRowCount, end), end);
    // Mipmaps are derived from the full image, so they have to wait for the last row.
    if (end == picture.height) glGenerateMipmap(GL_TEXTURE_2D);
}

unsigned GpuResources::Bind(const std::shared_ptr<const Picture>& picture) {
    GpuTexture& gpu = BindOrCreateTexture(picture);
    UploadRows(gpu, *picture, picture->height);
    return gpu.texture;
}

bool GpuResources::TryUpload(const std::shared_ptr<const Picture>& picture) {
    constexpr size_t kSmall = kBytesPerUpload;
    // Images of up to 64 KiB, such as 128 by 128 pixels, are left to Bind() and don't count
    // towards the budget.
    if (!canDeferUploads || picture->pixels.size() <= kSmall) return true;
    const auto known = textures.find(picture.get());
    const bool isKnown = known != textures.end() && !known->second.picture.expired();
    if (isKnown && known->second.uploadedRowCount == picture->height) return true;
    if (DeferIfOverBudget()) return false;
    // The check above ensures that some budget is left, so the subtraction can't wrap and at least
    // one row results. With 384 KiB left and 4096 bytes per row, 96 rows go up, and an image of
    // 1024 rows needs 11 such frames.
    const size_t row = size_t(picture->width) * 4, rows = (UploadBudget() - statistics.uploadedBytes + row - 1) / row;
    GpuTexture& gpu = BindOrCreateTexture(picture);
    const int oldRows = gpu.uploadedRowCount;
    UploadRows(gpu, *picture, int(rows));
    statistics.uploadedBytes += size_t(gpu.uploadedRowCount - oldRows) * row;
    const bool isComplete = gpu.uploadedRowCount == picture->height;
    // Only ever sets the flag, so that a finished image doesn't hide another one that still waits.
    hasDeferredUploads |= !isComplete;
    return isComplete;
}

// Also true while only some rows are uploaded. It uses find(), since operator[] would add an
// entry.
bool GpuResources::HasTexture(const std::shared_ptr<const Picture>& picture) const {
    const auto known = textures.find(picture.get());
    return known != textures.end() && !known->second.picture.expired();
}

void GpuResources::BindTransientGeometry(std::span<const MeshVertex> vertices, std::span<const uint32_t> indices) {
    // Brings back the index buffer too, but not GL_ARRAY_BUFFER, which isn't part of a vertex
    // array and is bound separately.
    BindVertexArray(transientGeometry.vertexArray);
    glBindBuffer(GL_ARRAY_BUFFER, transientGeometry.vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size_bytes()), vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(), GL_STREAM_DRAW);
}

void GpuResources::Draw(uint32_t firstIndex, uint32_t indexCount, int instanceCount) {
    // OpenGL wants the start in bytes: index 36 becomes offset 144.
    const auto* offset = reinterpret_cast<const void*>(size_t(firstIndex) * sizeof(uint32_t));
    if (instanceCount == 1) {
        glDrawElements(GL_TRIANGLES, GLsizei(indexCount), GL_UNSIGNED_INT, offset);
    } else {
        glDrawElementsInstanced(GL_TRIANGLES, GLsizei(indexCount), GL_UNSIGNED_INT, offset, instanceCount);
    }
    ++statistics.drawCalls;
    statistics.triangles += int(indexCount / 3) * instanceCount;
}

void GpuResources::FreeUnusedResources() {
    std::erase_if(meshes, [this](const auto& entry) {
        if (!entry.second.mesh.expired()) return false;
        // The map entry holds only names, so the GPU objects must be deleted before it is erased.
        Delete(entry.second);
        return true;
    });
    std::erase_if(textures, [](const auto& entry) {
        if (!entry.second.picture.expired()) return false;
        glDeleteTextures(1, &entry.second.texture);
        return true;
    });
}

}  // namespace Corvane::Engine
