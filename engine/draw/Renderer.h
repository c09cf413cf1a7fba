#pragma once

#include "engine/draw/PaintPass.h"

namespace Corvane::Engine {

/// Draws the world with OpenGL ES 3.0. Needs a current context; without one there is no Renderer and nothing draws.
class Renderer {
public:
    explicit Renderer(World& world);
    ~Renderer();

    /// Every active camera in its order, then the canvases of the screen.
    void DrawFrame();
    /// What one camera sees, with the canvases that belong to it, as a picture of its own. The background may be clear.
    std::shared_ptr<Picture> Render(Camera& camera, int width, int height, Color background = {0, 0, 0, 0});
    /// The last frame, as it is shown. None before the first.
    std::shared_ptr<Picture> Capture();

    const DrawStatistics& GetStatistics() const { return statistics; }

private:
    struct Target;
    /// Where a frame is drawn, with smooth edges, before it goes to the screen.
    unsigned ScreenTarget(Vec2 size);
    void DrawCamera(Camera& camera, const std::vector<CanvasPaint>& canvases, unsigned target, Area pixels, bool drawsSky);
    static std::shared_ptr<Picture> Read(int width, int height);

    World& world;
    DrawStatistics statistics;
    GpuStore store;
    ModelPass models;
    PaintPass paint;
    std::unique_ptr<Target> smooth;
    int frame = 0;
};

}  // namespace Corvane::Engine
