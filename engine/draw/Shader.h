#pragma once

#include <map>
#include <string>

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
    void Set(const char* name, int value) const;
    void Set(const char* name, float value) const;
    void Set(const char* name, Vec2 value) const;
    void Set(const char* name, Vec3 value) const;
    void Set(const char* name, Vec4 value) const;
    void Set(const char* name, Color value) const { Set(name, Vec4(value.r, value.g, value.b, value.a)); }
    void Set(const char* name, const Mat4& value) const { Set(name, &value, 1); }
    void Set(const char* name, const Mat4* values, int count) const;
    void Set(const char* name, const Vec4* values, int count) const;

private:
    int Find(const char* name) const;
    unsigned program = 0;
    mutable std::map<const char*, int> places;  // by the address of the literal
};

}  // namespace Corvane::Engine
