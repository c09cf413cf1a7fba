#pragma once

#include <memory>

#include "engine/content/Picture.h"

namespace Corvane::Engine {

class Shader;

/// An offscreen render target, with or without multisampling.
class RenderTarget {
public:
    RenderTarget(int width, int height, bool isAntialiased = true);
    ~RenderTarget();
    RenderTarget(const RenderTarget&) = delete;
    RenderTarget& operator=(const RenderTarget&) = delete;

    Vec2 Size() const { return {width, height}; }
    unsigned Framebuffer() const { return drawFramebuffer; }
    /// Resolves the multisampled image. Call this before any of the functions below except CopyBlurredToTexture.
    void FinishDrawing() const;
    /// Copies the result to main memory.
    std::shared_ptr<Picture> ReadPixels() const;
    /// Copies the result into a texture of the same width, beginning at `row`. The texture's rows run from top to
    /// bottom, as in a Picture.
    void CopyToTexture(unsigned texture, int row = 0) const;
    /// Copies a blurred version of what has been drawn so far into `texture`, scaled to `size`. Drawing can continue
    /// afterwards.
    void CopyBlurredToTexture(const Shader& blurShader, unsigned texture, Vec2 size) const;
    /// Copies the result to the screen, whose framebuffer must not be multisampled.
    void CopyToScreen() const;
    /// Draws the result into `framebuffer` (0 is the screen), scaled to fill its `size`. The framebuffer may be
    /// multisampled.
    void DrawScaledTo(const Shader& blitShader, unsigned framebuffer, Vec2 size) const;

    const int width, height;

private:
    void ResolveSamples() const;
    unsigned drawFramebuffer = 0, resolvedFramebuffer = 0, copyFramebuffer = 0;
    unsigned colorAndDepthRenderbuffers[2] = {}, colorTexture = 0;
};

}  // namespace Corvane::Engine
