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

/// Whether the driver can do more than it must, such as "GL_KHR_parallel_shader_compile".
bool HasExtension(std::string_view name);

/// A program of the graphics chip, from content/shaders. Uniforms that it does not use are ignored.
class Shader {
public:
    /// `defines` are names that switch parts of the source on, separated by spaces. The driver's compiler goes on by
    /// itself: only the first use waits for it.
    Shader(Content& content, const std::string& vertex, const std::string& fragment, const std::string& defines = {});
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    /// True if the compiler still works on it, where drivers tell that without waiting for it.
    bool IsCompiling() const;
    /// Waits for the compiler, and for all that the chip was told before. For a moment when nobody feels it.
    void Finish() const;
    // For the shader in use.
    void Set(const char* name, float value) const;
    void Set(const char* name, Vec2 value) const;
    void Set(const char* name, Vec3 value) const;
    void Set(const char* name, Vec4 value) const;
    void Set(const char* name, Color value) const { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
    void Set(const char* name, const Mat4& value) const;
    void Set(const char* name, const Vec4* values, int count) const;

private:
    int Find(const char* name) const;

    const std::string sources;  // as error texts name them
    unsigned program = 0;
    mutable std::vector<unsigned> parts;        // until the compiler has finished
    mutable std::map<const char*, int> places;  // by the address of the literal
};

class ShaderForms;

/// Shaders that will be needed, but not all for the first picture. They are made ready one after the other, so that no
/// picture waits for them later.
class ShaderQueue {
public:
    void Add(const Shader& begun) { compiling.push_back(&begun); }
    void Add(ShaderForms& forms, unsigned key) { next.emplace_back(&forms, key); }
    /// Goes on with one of them. Some drivers can't tell whether the compiler has finished: each shader holds
    /// everything up then, on some phones for a tenth of a second and more. With those it goes on only if the moment
    /// `isQuiet`: nothing moves that could stumble.
    void GoOn(bool isQuiet);
    /// True if some are left that will hold everything up.
    bool NeedsQuiet() const;

private:
    void BeginNext();

    std::deque<const Shader*> compiling;
    std::deque<std::pair<ShaderForms*, unsigned>> next;
};

/// One source in many forms: each bit of a key switches a name in it on.
class ShaderForms {
public:
    /// `first` are the forms that the first pictures need, `next` those that will be needed. Others are made when they
    /// are first used.
    ShaderForms(Content& content, std::string vertex, std::string fragment, std::vector<std::string> names,
                std::initializer_list<unsigned> first, std::initializer_list<unsigned> next, ShaderQueue& queue);
    const Shader& Get(unsigned key);
    /// Begins to compile a form that is new, and finishes one that is compiled: amid a picture that would wait for all
    /// that the chip was told of it.
    bool IsReady(unsigned key) {
        const Shader& form = Get(key);
        if (form.IsCompiling()) return false;
        form.Finish();
        return true;
    }

private:
    Content& content;
    std::string vertex, fragment;
    std::vector<std::string> names;
    std::map<unsigned, std::unique_ptr<Shader>> forms;
};

/// Values that all shaders share, under the name of a block in their source. It has room for them from the beginning: a
/// shader that names a block draws nothing without one, even if it takes nothing from it.
class ShaderBlock {
public:
    enum Name { View, Light, Drawn, Panel };
    ShaderBlock(Name name, size_t size);
    ~ShaderBlock();
    ShaderBlock(const ShaderBlock&) = delete;
    ShaderBlock& operator=(const ShaderBlock&) = delete;

    void Send(const void* values, size_t size) const;
    /// Shows shaders only a part of what was sent.
    void Choose(size_t offset, size_t size) const;

private:
    Name name;
    unsigned buffer = 0;
};

/// A block with a row of values for each call: all are sent at once, and each call chooses its own.
template <class Row>
class ShaderRows {
public:
    explicit ShaderRows(ShaderBlock::Name name) : block(name, sizeof(Row)) {}

    void Clear() { pieces.clear(); }
    /// Answers the place of a new row. Its end may be left out if no shader reads it in this call: then nobody may
    /// write there either.
    size_t Add(size_t size = sizeof(Row)) {
        const size_t place = pieces.size();
        pieces.resize(place + PiecesOf(size));
        return place;
    }
    Row& operator[](size_t place) { return *reinterpret_cast<Row*>(&pieces[place]); }
    const Row& operator[](size_t place) const { return *reinterpret_cast<const Row*>(&pieces[place]); }
    /// After the last row was added.
    void Send() {
        if (pieces.empty()) return;
        pieces.resize(pieces.size() + PiecesOf(sizeof(Row)));  // shaders are shown whole rows, the last one, too
        block.Send(pieces.data(), pieces.size() * sizeof(Piece));
    }
    void Choose(size_t place) const { block.Choose(place * sizeof(Piece), sizeof(Row)); }

private:
    /// Blocks of a buffer begin at whole multiples of 256 bytes.
    struct alignas(256) Piece {
        std::array<std::byte, 256> bytes;
    };
    static constexpr size_t PiecesOf(size_t size) { return (size + sizeof(Piece) - 1) / sizeof(Piece); }

    ShaderBlock block;
    std::vector<Piece> pieces;
};

}  // namespace Corvane::Engine
