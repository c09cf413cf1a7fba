#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/content/Content.h"

namespace Corvane::Engine {

/// A program of the graphics chip, from content/shaders. Uniforms that it does not use are ignored.
class Shader {
public:
    /// `defines` are names that switch parts of the source on, separated by spaces.
    Shader(Content& content, const std::string& vertex, const std::string& fragment, const std::string& defines = {});
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    void Use() const;
    void Set(const char* name, float value) const;
    void Set(const char* name, Vec2 value) const;
    void Set(const char* name, Vec3 value) const;
    void Set(const char* name, Vec4 value) const;
    void Set(const char* name, Color value) const { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
    void Set(const char* name, const Mat4& value) const;
    void Set(const char* name, const Vec4* values, int count) const;

private:
    int Find(const char* name) const;
    unsigned program = 0;
    mutable std::map<const char*, int> places;  // by the address of the literal
};

/// One source in many forms: each bit of a key switches a name in it on. A form is made when it is first used.
class ShaderForms {
public:
    ShaderForms(Content& content, std::string vertex, std::string fragment, std::vector<std::string> names)
        : content(content), vertex(std::move(vertex)), fragment(std::move(fragment)), names(std::move(names)) {}
    const Shader& Get(unsigned key);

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
    enum Name { View, Light, Pose };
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

}  // namespace Corvane::Engine
