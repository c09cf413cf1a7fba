/*
 * Holds an image in GPU memory that is drawn to and then copied elsewhere. With antialiasing,
 * drawing goes to a multisampled framebuffer, whose samples are resolved into a second one with a
 * texture; without it, both are the same framebuffer. FinishDrawing resolves and discards what is
 * no longer needed, after which the other functions read the resolved image. CopyBlurredToTexture
 * instead resolves on its own, in the midst of drawing, and puts the framebuffer and viewport back
 * afterwards. All of it needs a current GL context.
 */
#include "engine/draw/RenderTarget.h"

#include <list>

#include <GLES3/gl3.h>

#include "engine/draw/Shader.h"

namespace Corvane::Engine {

namespace {

constexpr int kSamples = 4;

// With 0 samples the storage is an ordinary one, so both cases share this call.
void Attach(GLenum attachment, GLuint buffer, GLenum format, int samples, int width, int height) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
}

void BlitScaled(GLuint from, Vec2 size, GLuint to, const Rect& area) {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    // A negative size of the area flips the image, because its end then lies before its start.
    const Vec2 end = area.Max();
    glBlitFramebuffer(0, 0, int(size.x), int(size.y), int(area.min.x), int(area.min.y), int(end.x), int(end.y),
                      GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

/// Creates a texture and attaches it to the bound framebuffer as its colour buffer.
GLuint AttachTexture(Vec2 size) {
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, int(size.x), int(size.y), 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    // Needed because the default filter expects mipmaps, and this texture has just one level.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    return texture;
}

/// Discards a buffer of the framebuffer bound for reading, so that phones don't have to write it to main memory.
void Discard(GLenum part) { glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &part); }

/// A temporary render target for one step of the blur.
struct BlurTarget {
    explicit BlurTarget(Vec2 size) : size(glm::floor(size)) {
        glGenFramebuffers(1, &framebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        texture = AttachTexture(size);
    }
    ~BlurTarget() {
        glDeleteFramebuffers(1, &framebuffer);
        glDeleteTextures(1, &texture);
    }
    void Draw(const BlurTarget& source) const {
        // Draws with the shader in use, so it and its uniforms must be set beforehand.
        glBindTexture(GL_TEXTURE_2D, source.texture);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glViewport(0, 0, int(size.x), int(size.y));
        glDrawArrays(GL_TRIANGLES, 0, 3);
    }

    const Vec2 size;
    GLuint texture = 0, framebuffer = 0;
};

}  // namespace

RenderTarget::RenderTarget(int width, int height, bool isAntialiased) : width(width), height(height) {
    glGenRenderbuffers(2, colorAndDepthRenderbuffers);
    glGenFramebuffers(1, &resolvedFramebuffer);
    glGenFramebuffers(1, &copyFramebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, drawFramebuffer = resolvedFramebuffer);
    colorTexture = AttachTexture(Size());
    if (isAntialiased) {
        glGenFramebuffers(1, &drawFramebuffer);
        glBindFramebuffer(GL_FRAMEBUFFER, drawFramebuffer);
        Attach(GL_COLOR_ATTACHMENT0, colorAndDepthRenderbuffers[0], GL_RGBA8, kSamples, width, height);
    }
    Attach(GL_DEPTH_ATTACHMENT, colorAndDepthRenderbuffers[1], GL_DEPTH_COMPONENT24, isAntialiased ? kSamples : 0,
           width, height);
}

RenderTarget::~RenderTarget() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    // Without antialiasing the first two names are the same; OpenGL ignores the second deletion.
    for (const GLuint target : {drawFramebuffer, resolvedFramebuffer, copyFramebuffer})
        glDeleteFramebuffers(1, &target);
    glDeleteRenderbuffers(2, colorAndDepthRenderbuffers);
    glDeleteTextures(1, &colorTexture);
}

void RenderTarget::ResolveSamples() const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, resolvedFramebuffer);
    // OpenGL ES resolves samples only between equal rectangles, so scaling or flipping has to wait
    // for a later step.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void RenderTarget::FinishDrawing() const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, drawFramebuffer);
    // Discard the depth buffer before anything is read, so that phones don't have to write it from on-chip memory to
    // main memory.
    Discard(GL_DEPTH_ATTACHMENT);
    if (drawFramebuffer == resolvedFramebuffer) return;
    ResolveSamples();
    // ResolveSamples leaves the drawing framebuffer bound for reading, which Discard relies on.
    // After this the samples are undefined.
    Discard(GL_COLOR_ATTACHMENT0);
}

std::shared_ptr<Picture> RenderTarget::ReadPixels() const {
    auto picture = std::make_shared<Picture>(width, height);
    std::vector<uint8_t> rows(picture->pixels.size());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, resolvedFramebuffer);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, rows.data());
    const size_t row = size_t(width) * 4;
    for (int y = 0; y < height; ++y) {  // because OpenGL's rows run from bottom to top
        std::copy_n(rows.data() + size_t(height - 1 - y) * row, row, picture->pixels.data() + size_t(y) * row);
    }
    return picture;
}

void RenderTarget::CopyToTexture(unsigned texture, int row) const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, resolvedFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, copyFramebuffer);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    // The target's rows run backwards, from row + height to row, which turns the image upside
    // down. With a height of 100 and row 0, the bottom row lands in row 99.
    glBlitFramebuffer(0, 0, width, height, 0, row + height, width, row, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void RenderTarget::CopyBlurredToTexture(const Shader& blurShader, unsigned texture, Vec2 size) const {
    constexpr float kMinRows = 120;  // height at which halving stops, so that the blur looks the same on all screens
    constexpr float kSampleDistance = 0.01f;  // distance between samples, as a fraction of the height
    GLint viewport[4];
    glGetIntegerv(GL_VIEWPORT, viewport);
    ResolveSamples();

    // Downscaled copies of the image, each half the width and height of the previous one.
    std::list<BlurTarget> steps;
    Vec2 currentSize = Size();
    // The first halving is unconditional. From a height of 1080 it goes to 540, 270, 135 and 67,
    // where it stops.
    for (GLuint from = resolvedFramebuffer; steps.empty() || currentSize.y > kMinRows;
         currentSize = steps.back().size, from = steps.back().framebuffer) {
        steps.emplace_back(glm::max(currentSize / 2.0f, Vec2(1)));
        BlitScaled(from, currentSize, steps.back().framebuffer, {{0, 0}, steps.back().size});
    }
    const BlurTarget horizontal(currentSize);
    blurShader.Use();
    // Scaled by the aspect ratio, so that the samples are equally many pixels apart in both
    // directions.
    blurShader.SetUniform("reach", Vec2(kSampleDistance * currentSize.y / currentSize.x, 0));
    horizontal.Draw(steps.back());
    blurShader.SetUniform("reach", Vec2(0, kSampleDistance));
    // The second pass can go back into the last step, because it now reads from the other target;
    // a texture must not be read while it is drawn to.
    steps.back().Draw(horizontal);
    glBindFramebuffer(GL_FRAMEBUFFER, copyFramebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    // Starts at the bottom edge with a negative height, to get rows from top to bottom.
    BlitScaled(steps.back().framebuffer, currentSize, copyFramebuffer, {{0, size.y}, {size.x, -size.y}});

    // The shader in use and the bound texture are not restored.
    glViewport(viewport[0], viewport[1], viewport[2], viewport[3]);
    glBindFramebuffer(GL_FRAMEBUFFER, drawFramebuffer);
}

void RenderTarget::CopyToScreen() const {
    glBindFramebuffer(GL_READ_FRAMEBUFFER, resolvedFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

// Draws instead of blitting, because OpenGL ES can't blit into a multisampled framebuffer. Depth
// test and blending stay off afterwards, and the framebuffer stays bound.
void RenderTarget::DrawScaledTo(const Shader& blitShader, unsigned framebuffer, Vec2 size) const {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glViewport(0, 0, int(size.x), int(size.y));
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    blitShader.Use();
    glBindTexture(GL_TEXTURE_2D, colorTexture);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace Corvane::Engine
