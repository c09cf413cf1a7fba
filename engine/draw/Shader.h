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

/// Returns whether the driver supports an OpenGL extension, e.g. "GL_KHR_parallel_shader_compile".
bool HasExtension(std::string_view name);

/// A shader program, compiled from source files in content/shaders. Setting a uniform that the program doesn't use has
/// no effect.
class Shader {
public:
    /// Starts compiling in the background, so only the first use may have to wait. `defines` are preprocessor names,
    /// separated by spaces.
    Shader(Content& content, const std::string& vertex, const std::string& fragment, const std::string& defines = {});
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    /// Returns whether the driver is still compiling. Always false if the driver can't report this without blocking.
    bool IsCompiling() const;
    /// Waits for the compilation and for all earlier GPU commands. Call this when a short pause won't be noticed.
    void Finish() const;
    // The following functions set a uniform. Call Use() first.
    void Set(const char* name, float value) const;
    void Set(const char* name, Vec2 value) const;
    void Set(const char* name, Vec3 value) const;
    void Set(const char* name, Vec4 value) const;
    void Set(const char* name, Color value) const { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
    void Set(const char* name, const Mat4& value) const;
    void Set(const char* name, const Vec4* values, int count) const;

private:
    int UniformLocation(const char* name) const;

    const std::string description;  // for error messages
    unsigned program = 0;
    mutable std::vector<unsigned> shaderObjects;  // empty after Finish()
    mutable std::map<const char*, int>
        uniformLocations;  // uniform locations by the address of the name's string literal
};

class ShaderVariants;

/// Compiles shaders one by one before they are needed, so that no frame has to wait for them.
class ShaderQueue {
public:
    void Add(const Shader& shader) { compilingShaders.push_back(&shader); }
    void Add(ShaderVariants& variants, unsigned key) { queuedVariants.emplace_back(&variants, key); }
    /// Starts or finishes compiling one shader. On some drivers, this blocks the game, on some phones for 0.1 s or
    /// more. Such drivers therefore only compile if `isQuiet` is true, i.e. if nothing on the screen is moving.
    void CompileNext(bool isQuiet);
    /// Returns whether there are shaders left that will block the game while they compile.
    bool WillBlock() const;

private:
    void StartNextVariant();

    std::deque<const Shader*> compilingShaders;
    std::deque<std::pair<ShaderVariants*, unsigned>> queuedVariants;
};

/// All variants of one shader. Each bit of a variant's key enables one preprocessor name.
class ShaderVariants {
public:
    /// `firstKeys` are the variants that the first frames need, and `laterKeys` are compiled soon afterwards. All
    /// others are compiled on first use.
    ShaderVariants(Content& content, std::string vertexFile, std::string fragmentFile, std::vector<std::string> defines,
                   std::initializer_list<unsigned> firstKeys, std::initializer_list<unsigned> laterKeys,
                   ShaderQueue& queue);
    const Shader& Get(unsigned key);
    /// Returns whether a variant is ready for use. Starts compiling it if necessary. Also calls Finish, which would
    /// otherwise happen in the middle of drawing and wait for all GPU commands of the frame.
    bool IsReady(unsigned key) {
        const Shader& shader = Get(key);
        if (shader.IsCompiling()) return false;
        shader.Finish();
        return true;
    }

private:
    Content& content;
    std::string vertexFile, fragmentFile;
    std::vector<std::string> defineNames;
    std::map<unsigned, std::unique_ptr<Shader>> variants;
};

/// A uniform buffer that is shared by all shaders. It is allocated at its full size from the start, because a shader
/// that declares a block draws nothing without a buffer, even if it never reads the block.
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
template <class Row>
class UniformRows {
public:
    explicit UniformRows(UniformBlock::Name name) : block(name, sizeof(Row)) {}

    void Clear() { chunks.clear(); }
    /// Adds a row and returns its index. If this draw call doesn't use the end of the row, a smaller `size` (in bytes)
    /// saves memory.
    size_t Add(size_t size = sizeof(Row)) {
        const size_t index = chunks.size();
        chunks.resize(index + ChunkCount(size));
        return index;
    }
    Row& operator[](size_t index) { return *reinterpret_cast<Row*>(&chunks[index]); }
    const Row& operator[](size_t index) const { return *reinterpret_cast<const Row*>(&chunks[index]); }
    /// Uploads all rows. Call this after adding the last one.
    void Upload() {
        if (chunks.empty()) return;
        // Add room at the end, because the last row may be shortened, but Bind always binds a whole row.
        chunks.resize(chunks.size() + ChunkCount(sizeof(Row)));
        block.Upload(chunks.data(), chunks.size() * sizeof(Chunk));
    }
    void Bind(size_t index) const { block.BindRange(index * sizeof(Chunk), sizeof(Row)); }

private:
    /// Ranges of a uniform buffer have to start at multiples of 256 bytes.
    struct alignas(256) Chunk {
        std::array<std::byte, 256> bytes;
    };
    static constexpr size_t ChunkCount(size_t size) { return (size + sizeof(Chunk) - 1) / sizeof(Chunk); }

    UniformBlock block;
    std::vector<Chunk> chunks;
};

}  // namespace Corvane::Engine
