#pragma once

#include <array>
#include <cstddef>
#include <deque>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/content/Content.h"

namespace Corvane::Engine {

/// Whether the driver supports an OpenGL extension, e.g. "GL_KHR_parallel_shader_compile".
bool HasExtension(std::string_view name);

/// A shader program, compiled from source files in content/shaders. Setting a uniform that the program doesn't use has
/// no effect.
class Shader {
public:
    /// Starts compiling in the background, so only the first use may have to wait. `defines` are preprocessor macros,
    /// separated by spaces.
    Shader(Content& content, const std::string& vertexFile, const std::string& fragmentFile,
           const std::string& defines = {});
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    /// Whether the driver is still compiling. Always false if the driver can't report this without blocking.
    bool IsCompiling() const;
    /// Whether FinishCompiling has been called. Until then, Use has to wait.
    bool IsReady() const { return shaderObjects.empty(); }
    /// Waits for the compilation and for all earlier GPU commands. Call this when a short pause won't be noticed.
    void FinishCompiling() const;
    // The following functions set a uniform. Call Use() first.
    void SetUniform(const char* name, float value) const;
    void SetUniform(const char* name, Vec2 value) const;
    void SetUniform(const char* name, Vec3 value) const;
    void SetUniform(const char* name, Vec4 value) const;
    void SetUniform(const char* name, Color value) const { SetUniform(name, Vec4(value.r, value.g, value.b, value.a)); }
    void SetUniform(const char* name, const Mat4& value) const;
    void SetUniform(const char* name, const Vec4* values, int count) const;

private:
    int UniformLocation(const char* name) const;

    const std::string description;  // for error messages
    unsigned program = 0;
    mutable std::vector<unsigned> shaderObjects;  // empty after FinishCompiling()
    // Uniform locations by the address of the name's string literal.
    mutable std::map<const char*, int> uniformLocations;
};

class ShaderVariants;

/// Compiles shaders one by one before they are needed, so that no frame has to wait for them.
class ShaderQueue {
public:
    void Add(const Shader& shader) { compilingShaders.push_back(&shader); }
    void Add(ShaderVariants& variants, unsigned defineMask) { queuedVariants.emplace_back(&variants, defineMask); }
    /// Starts or finishes compiling one shader. If the driver blocks the game while it compiles (0.1 s or more on some
    /// phones), this only happens if `canBlock` is true. Set `canBlock` while nothing on the screen is moving.
    void CompileNext(bool canBlock);
    /// Whether there are shaders left that will block the game while they compile.
    bool WillBlock() const;

private:
    void StartNextVariant();

    std::deque<const Shader*> compilingShaders;
    std::deque<std::pair<ShaderVariants*, unsigned>> queuedVariants;
};

/// All variants of one shader. Each variant is identified by a bit mask, in which each bit defines one preprocessor
/// macro.
class ShaderVariants {
public:
    /// The variants in `masksToCompileNow` are compiled immediately, those in `masksToCompileLater` soon afterwards,
    /// and all others on first use.
    ShaderVariants(Content& content, std::string vertexFile, std::string fragmentFile,
                   std::vector<std::string> defineNames, std::initializer_list<unsigned> masksToCompileNow,
                   std::initializer_list<unsigned> masksToCompileLater, ShaderQueue& queue);
    const Shader& GetShader(unsigned defineMask);
    /// Whether a variant is ready for use. Starts compiling it if necessary. If it is ready, calls FinishCompiling
    /// immediately, because a later call would wait for all GPU commands of the frame.
    bool TryPrepare(unsigned defineMask) {
        const Shader& shader = GetShader(defineMask);
        if (shader.IsCompiling()) return false;
        shader.FinishCompiling();
        return true;
    }
    /// Whether a variant is ready for use. Starts compiling it if necessary. Unlike TryPrepare, this never waits for
    /// the GPU, because variants only become ready in FinishCompiledVariants.
    bool IsReady(unsigned defineMask) { return GetShader(defineMask).IsReady(); }
    /// Calls FinishCompiling for all variants that the driver has compiled. Call this before the first draw call of a
    /// frame, because it waits for all earlier GPU commands.
    void FinishCompiledVariants();

private:
    Content& content;
    std::string vertexFile, fragmentFile;
    std::vector<std::string> defineNames;
    std::map<unsigned, std::unique_ptr<Shader>> variants;
};

/// A uniform buffer that is shared by all shaders. It is allocated at its full size from the start, because a shader
/// draws nothing if one of its uniform blocks has no buffer, even if it never reads that block.
class UniformBlock {
public:
    enum Name { View, Light, Drawn, Panel };
    UniformBlock(Name name, size_t size);
    ~UniformBlock();
    UniformBlock(const UniformBlock&) = delete;
    UniformBlock& operator=(const UniformBlock&) = delete;

    void Upload(const void* values, size_t size) const;
    /// Binds only a range of the uploaded values. `offset` and `size` are in bytes.
    void BindRange(size_t offset, size_t size) const;

private:
    Name name;
    unsigned buffer = 0;
};

/// A uniform buffer with a row of values for each draw call. All rows are uploaded at once, and each draw call binds
/// its own.
template <class Element>
class UniformRows {
public:
    explicit UniformRows(UniformBlock::Name name) : block(name, sizeof(Element)) {}

    void Clear() { chunks.clear(); }
    /// Adds a row and returns its index. If the draw call doesn't read the end of the row, pass a smaller `size` (in
    /// bytes) to save memory.
    size_t AddRow(size_t size = sizeof(Element)) {
        const size_t chunkIndex = chunks.size();
        chunks.resize(chunkIndex + ChunkCount(size));
        return chunkIndex;
    }
    Element& operator[](size_t chunkIndex) { return *reinterpret_cast<Element*>(&chunks[chunkIndex]); }
    const Element& operator[](size_t chunkIndex) const {
        return *reinterpret_cast<const Element*>(&chunks[chunkIndex]);
    }
    /// Uploads all rows. Call this after adding the last one.
    void Upload() {
        if (chunks.empty()) return;
        // Add padding at the end, because BindRow always binds a full row, but the last row may be shorter.
        chunks.resize(chunks.size() + ChunkCount(sizeof(Element)));
        block.Upload(chunks.data(), chunks.size() * sizeof(Chunk));
    }
    void BindRow(size_t chunkIndex) const { block.BindRange(chunkIndex * sizeof(Chunk), sizeof(Element)); }

private:
    /// Rows are stored in chunks of 256 bytes, because ranges of a uniform buffer must be aligned.
    struct alignas(256) Chunk {
        std::array<std::byte, 256> bytes;
    };
    static constexpr size_t ChunkCount(size_t size) { return (size + sizeof(Chunk) - 1) / sizeof(Chunk); }

    UniformBlock block;
    std::vector<Chunk> chunks;
};

}  // namespace Corvane::Engine
