#include "engine/draw/Shader.h"

#include <GLES3/gl3.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace Corvane::Engine {

namespace {

/// The source code of a shader with all its includes.
std::string Read(Content& content, const std::string& name) {
    const auto source = content.ReadBytes("shaders/" + name);
    if (!source) Fail("content/shaders/" + name + " is missing");
    constexpr std::string_view kInclude = "#include \"";
    std::string text = *source;
    for (size_t at; (at = text.find(kInclude)) != std::string::npos;) {
        const size_t file = at + kInclude.size(), end = text.find('"', file);
        text.replace(at, end + 1 - at, Read(content, text.substr(file, end - file)));
    }
    return text;
}

/// Whether the GL context still exists. Without one, shaders can't be created, and Safari fails on calls that use them.
/// Creates a buffer as a test, because glIsShader would wait for all earlier commands.
bool HasContext() {
    GLuint buffer = 0;
    glGenBuffers(1, &buffer);
    glDeleteBuffers(1, &buffer);
    return buffer != 0;
}

GLuint Compile(GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    return shader;
}

std::string ProblemsOf(const std::vector<unsigned>& parts) {
    std::string problems;
    for (const GLuint part : parts) {
        char problem[2000] = "";
        glGetShaderInfoLog(part, sizeof problem, nullptr, problem);
        problems += problem;
    }
    return problems;
}

GLuint currentProgram = 0;

/// Whether the driver can report the end of a compilation without blocking.
bool CanQueryCompletion() {
    static const bool tells = HasExtension("GL_KHR_parallel_shader_compile");
    return tells;
}

}  // namespace

bool HasExtension(std::string_view name) {
    GLint count = 0;
    glGetIntegerv(GL_NUM_EXTENSIONS, &count);
    for (GLint i = 0; i < count; ++i) {
        if (name == reinterpret_cast<const char*>(glGetStringi(GL_EXTENSIONS, GLuint(i)))) return true;
    }
    return false;
}

Shader::Shader(Content& content, const std::string& vertexFile, const std::string& fragmentFile,
               const std::string& defines)
    : description(vertexFile + " and " + fragmentFile + " " + defines) {
    std::string header = "#version 300 es\nprecision highp float;\nprecision highp int;\n";
    for (const std::string_view name : Split(defines, ' ')) {
        if (!name.empty()) header += "#define " + std::string(name) + "\n";
    }
    header += Read(content, "common.glsl");
    if (!HasContext()) return;  // the shader is created again once the context is back
    shaderObjects = {Compile(GL_VERTEX_SHADER, header + Read(content, vertexFile)),
                     Compile(GL_FRAGMENT_SHADER, header + Read(content, fragmentFile))};
    program = glCreateProgram();
    for (const GLuint part : shaderObjects) glAttachShader(program, part);
    glLinkProgram(program);
}

Shader::~Shader() {
    for (const GLuint part : shaderObjects) glDeleteShader(part);
    glDeleteProgram(program);
    if (currentProgram == program) currentProgram = 0;
}

bool Shader::IsCompiling() const {
    constexpr GLenum kCompletionStatus = 0x91B1;
    if (shaderObjects.empty() || !CanQueryCompletion()) return false;
    GLint isComplete = 0;
    glGetProgramiv(program, kCompletionStatus, &isComplete);
    return !isComplete;
}

void Shader::FinishCompiling() const {
    if (shaderObjects.empty()) return;
    GLint isDone = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &isDone);
    // If the context was lost, the program no longer exists, which isn't an error.
    if (!isDone && glIsProgram(program)) Fail("shaders " + description + ": " + ProblemsOf(shaderObjects));
    for (const GLuint part : std::exchange(shaderObjects, {})) glDeleteShader(part);
    for (GLuint block = 0; const char* name : {"View", "Light", "Drawn", "Panel"}) {
        const GLuint index = glGetUniformBlockIndex(program, name);
        if (index != GL_INVALID_INDEX) glUniformBlockBinding(program, index, block);
        ++block;
    }
    currentProgram = program;
    glUseProgram(program);
    for (GLint unit = 0; const char* name : {"picture", "shadowMap"})
        glUniform1i(glGetUniformLocation(program, name), unit++);
}

void Shader::Use() const {
    FinishCompiling();
    if (std::exchange(currentProgram, program) != program) glUseProgram(program);
}

int Shader::UniformLocation(const char* name) const {
    const auto known = uniformLocations.find(name);
    if (known != uniformLocations.end()) return known->second;
    return uniformLocations[name] = glGetUniformLocation(program, name);
}

void Shader::SetUniform(const char* name, float value) const { glUniform1f(UniformLocation(name), value); }
void Shader::SetUniform(const char* name, Vec2 value) const { glUniform2fv(UniformLocation(name), 1, &value.x); }
void Shader::SetUniform(const char* name, Vec3 value) const { glUniform3fv(UniformLocation(name), 1, &value.x); }
void Shader::SetUniform(const char* name, Vec4 value) const { glUniform4fv(UniformLocation(name), 1, &value.x); }
void Shader::SetUniform(const char* name, const Mat4& value) const {
    glUniformMatrix4fv(UniformLocation(name), 1, GL_FALSE, &value[0][0]);
}
void Shader::SetUniform(const char* name, const Vec4* values, int count) const {
    glUniform4fv(UniformLocation(name), count, &values->x);
}

void ShaderQueue::StartNextVariant() {
    const auto [variants, defineMask] = queuedVariants.front();
    queuedVariants.pop_front();
    compilingShaders.push_back(&variants->GetShader(defineMask));
}

void ShaderQueue::CompileNext(bool canBlock) {
    if (CanQueryCompletion()) {
        if (!queuedVariants.empty()) return StartNextVariant();
        if (compilingShaders.empty()) return;
        const Shader* shader = compilingShaders.front();
        compilingShaders.pop_front();
        shader->IsCompiling() ? compilingShaders.push_back(shader) : shader->FinishCompiling();
    } else if (canBlock) {
        if (compilingShaders.empty() && !queuedVariants.empty()) StartNextVariant();
        for (const Shader* shader : std::exchange(compilingShaders, {})) shader->FinishCompiling();
    }
}

bool ShaderQueue::WillBlock() const {
    return !CanQueryCompletion() && !(compilingShaders.empty() && queuedVariants.empty());
}

ShaderVariants::ShaderVariants(Content& content, std::string vertexFile, std::string fragmentFile,
                               std::vector<std::string> defineNames, std::initializer_list<unsigned> masksToCompileNow,
                               std::initializer_list<unsigned> masksToCompileLater, ShaderQueue& queue)
    : content(content),
      vertexFile(std::move(vertexFile)),
      fragmentFile(std::move(fragmentFile)),
      defineNames(std::move(defineNames)) {
    for (const unsigned defineMask : masksToCompileNow) queue.Add(GetShader(defineMask));
    for (const unsigned defineMask : masksToCompileLater) queue.Add(*this, defineMask);
}

const Shader& ShaderVariants::GetShader(unsigned defineMask) {
    auto& shader = variants[defineMask];
    if (shader) return *shader;
    std::string defines;
    for (size_t i = 0; i < defineNames.size(); ++i) {
        if (defineMask >> i & 1) defines += defineNames[i] + " ";
    }
    shader = std::make_unique<Shader>(content, vertexFile, fragmentFile, defines);
    return *shader;
}

void ShaderVariants::FinishCompiledVariants() {
    for (const auto& [defineMask, shader] : variants) {
        if (!shader->IsCompiling()) shader->FinishCompiling();
    }
}

UniformBlock::UniformBlock(Name name, size_t size) : name(name) {
    glGenBuffers(1, &buffer);
    Upload(nullptr, size);
}
UniformBlock::~UniformBlock() { glDeleteBuffers(1, &buffer); }

void UniformBlock::Upload(const void* values, size_t size) const {
    glBindBufferBase(GL_UNIFORM_BUFFER, name, buffer);
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(size), values, GL_STREAM_DRAW);
}

void UniformBlock::BindRange(size_t offset, size_t size) const {
    glBindBufferRange(GL_UNIFORM_BUFFER, name, buffer, GLintptr(offset), GLsizeiptr(size));
}

}  // namespace Corvane::Engine
