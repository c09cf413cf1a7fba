#pragma once

#include "engine/draw/Models.h"

namespace Corvane::Engine {

/// A picture that a camera draws into, to be shown on a model or an image, or read back.
class RenderTexture {
public:
    RenderTexture(int width, int height) : width(width), height(height) {}
    const int width, height;
};

/// Draws the world with OpenGL ES 3.0. Needs a current context; without one there is no Renderer and nothing draws.
class Renderer {
public:
    explicit Renderer(World& world);
    ~Renderer();

    /// Every active camera in its order, then the canvases, on the screen.
    void DrawFrame();
    /// What one camera sees, and the canvases that belong to it, into a picture of its own; `background` may be
    /// transparent.
    std::shared_ptr<Picture> Render(Camera& camera, int width, int height, Color background = {0, 0, 0, 0});
    /// The last frame, as it was shown.
    std::shared_ptr<Picture> Capture();

    struct Statistics {
        int drawCalls = 0, triangles = 0;
        float milliseconds = 0;  ///< our own work on the processor for the last frame
    };
    Statistics GetStatistics() const;

private:
    struct Inner;
    std::unique_ptr<Inner> inner;
};

}  // namespace Corvane::Engine
