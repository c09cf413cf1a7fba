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

/// Whether the driver supports an extension, such as "GL_KHR_parallel_shader_compile".
bool HasExtension(std::string_view name);

/// A shader program with its source in content/shaders. Setting a uniform that it doesn't use has no effect.
class Shader {
public:
    /// `defines` are preprocessor names, separated by spaces. The driver compiles in the background, so only the first
    /// use may have to wait.
    Shader(Content& content, const std::string& vertex, const std::string& fragment, const std::string& defines = {});
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    /// True while the driver is compiling. Always false if it can't report that without blocking.
    bool IsCompiling() const;
    /// Waits for the compiler and for all earlier GPU commands. Call it when a pause won't be noticed.
    void Finish() const;
    // These set a uniform. The shader must be in use.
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
    /// Starts or finishes compiling one shader. If the driver can't report completion, each shader blocks the game, on
    /// some phones for 0.1 s or more. Shaders are then only compiled while `isQuiet` is true, which means that nothing
    /// is moving that could stutter. The first such call finishes all shaders that have already been started.
    void CompileNext(bool isQuiet);
    /// True if there are shaders left that will block the game while they compile.
    bool WillBlock() const;

private:
    void StartNextVariant();

    std::deque<const Shader*> compilingShaders;
    std::deque<std::pair<ShaderVariants*, unsigned>> queuedVariants;
};

/// The variants of one shader. Each bit of a variant's key defines one preprocessor name.
class ShaderVariants {
public:
    /// `firstKeys` are the variants for the first frames, `laterKeys` those needed later. Others are compiled on first
    /// use.
    ShaderVariants(Content& content, std::string vertexFile, std::string fragmentFile, std::vector<std::string> defines,
                   std::initializer_list<unsigned> firstKeys, std::initializer_list<unsigned> laterKeys,
                   ShaderQueue& queue);
    const Shader& Get(unsigned key);
    /// Returns true once a variant is compiled. Starts compiling it if it is new. Also finishes the shader, because
    /// doing so later, in the middle of drawing, would wait for all GPU commands of the frame.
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

/// A uniform buffer that all shaders share. It has its full size from the start, because a shader that declares a block
/// draws nothing without a buffer, even if it never reads the block.
class UniformBlock {
public:
    enum Name { View, Light, Drawn, Panel };
    UniformBlock(Name name, size_t size);
    ~UniformBlock();
    UniformBlock(const UniformBlock&) = delete;
    UniformBlock& operator=(const UniformBlock&) = delete;

    void Upload(const void* values, size_t size) const;
    /// Binds only a range of the uploaded values.
    void BindRange(size_t offset, size_t size) const;

private:
    Name name;
    unsigned buffer = 0;
};

/// A uniform block with a row of values per draw call. All rows are uploaded at once, and each draw call selects its
/// own.
template <class Row>
class UniformRows {
public:
    explicit UniformRows(UniformBlock::Name name) : block(name, sizeof(Row)) {}

    void Clear() { chunks.clear(); }
    /// Adds a row and returns its index. `size` can exclude the end of the row if it is neither read nor written for
    /// this draw call.
    size_t Add(size_t size = sizeof(Row)) {
        const size_t index = chunks.size();
        chunks.resize(index + ChunkCount(size));
        return index;
    }
    Row& operator[](size_t index) { return *reinterpret_cast<Row*>(&chunks[index]); }
    const Row& operator[](size_t index) const { return *reinterpret_cast<const Row*>(&chunks[index]); }
    /// Call this after adding the last row.
    void Upload() {
        if (chunks.empty()) return;
        // Leaves room at the end, because whole rows are bound.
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
