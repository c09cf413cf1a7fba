#include "engine/draw/DrawTarget.h"

#include <GLES3/gl3.h>

namespace Corvane::Engine {

namespace {

constexpr int kSamples = 4;

void Attach(GLenum place, GLuint buffer, GLenum format, int samples, int width, int height) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
}

}  // namespace

DrawTarget::DrawTarget(int width, int height) : width(width), height(height) {
    glGenRenderbuffers(3, buffers);
    glGenFramebuffers(1, &drawn);
    glGenFramebuffers(1, &resolved);
    glGenFramebuffers(1, &copy);
    glBindFramebuffer(GL_FRAMEBUFFER, drawn);
    Attach(GL_COLOR_ATTACHMENT0, buffers[0], GL_RGBA8, kSamples, width, height);
    Attach(GL_DEPTH_ATTACHMENT, buffers[1], GL_DEPTH_COMPONENT24, kSamples, width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, resolved);
    Attach(GL_COLOR_ATTACHMENT0, buffers[2], GL_RGBA8, 0, width, height);
}

DrawTarget::~DrawTarget() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    for (const GLuint target : {drawn, resolved, copy}) glDeleteFramebuffers(1, &target);
    glDeleteRenderbuffers(3, buffers);
}

void DrawTarget::Resolve() const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolved);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void DrawTarget::Finish() const {
    Resolve();
    // The samples need not be kept: that saves phones much work.
    constexpr GLenum kParts[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_ATTACHMENT};
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, kParts);
}

std::shared_ptr<Picture> DrawTarget::Read() const {
    auto picture = std::make_shared<Picture>(width, height);
    std::vector<uint8_t> rows(picture->pixels.size());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, resolved);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    const size_t row = size_t(width) * 4;
    for (int y = 0; y < height; ++y) {  // the chip's rows run up
        std::copy_n(rows.data() + size_t(height - 1 - y) * row, row, picture->pixels.data() + size_t(y) * row);
    }
    return picture;
}

void DrawTarget::CopyTo(unsigned texture) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, resolved);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    glBlitFramebuffer(0, 0, width, height, 0, height, width, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void DrawTarget::CopyBlurred(unsigned texture, Vec2 size) const {
    Resolve();
    // Each step takes the mean of four pixels, until one is left of eight by eight of the texture's.
    constexpr int kSoft = 3, kMost = 5;
    const int steps = std::clamp(int(std::lround(std::log2(float(width) / size.x))) + kSoft, 1, kMost);
    GLuint places[kMost], colors[kMost];
    glGenFramebuffers(steps, places);
    glGenRenderbuffers(steps, colors);
    const auto sizeOf = [&](int i) { return glm::max(glm::ivec2(width, height) >> (i + 1), glm::ivec2(1)); };
    for (int i = 0; i < steps; ++i) {
        glBindFramebuffer(GL_FRAMEBUFFER, places[i]);
        Attach(GL_COLOR_ATTACHMENT0, colors[i], GL_RGBA8, 0, sizeOf(i).x, sizeOf(i).y);
    }
    GLuint from = resolved;
    glm::ivec2 fromSize(width, height);
    const auto copyTo = [&](GLuint place, glm::ivec2 to, bool turns = false) {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, place);
        glBlitFramebuffer(0, 0, fromSize.x, fromSize.y, 0, turns ? to.y : 0, to.x, turns ? 0 : to.y,
                          GL_COLOR_BUFFER_BIT, GL_LINEAR);
        from = place;
        fromSize = to;
    };
    for (int i = 0; i < steps; ++i) copyTo(places[i], sizeOf(i));
    for (int i = steps - 2; i >= 0; --i) copyTo(places[i], sizeOf(i));  // at once, the few pixels would show
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copy);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    copyTo(copy, glm::ivec2(size), true);
    glDeleteFramebuffers(steps, places);
    glDeleteRenderbuffers(steps, colors);
    glBindFramebuffer(GL_FRAMEBUFFER, drawn);
}

void DrawTarget::Show() const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, resolved);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace Corvane::Engine
