#pragma once

#include "engine/draw/CrowdPass.h"
#include "engine/draw/EffectPass.h"
#include "engine/draw/ModelPass.h"
#include "engine/draw/PaintPass.h"
#include "engine/draw/Sunlight.h"

namespace Corvane::Engine {

class DrawTarget;

/// Draws the world with OpenGL ES 3.0. Needs a current context; without one there is no Renderer and nothing draws.
class Renderer {
public:
    explicit Renderer(World& world);
    ~Renderer();
    /// The one that draws now; none in headless runs.
    static Renderer* Find();

    /// Every active camera in its order, then the canvases of the screen.
    void DrawFrame();
    /// What one camera sees, with the canvases that belong to it, as a picture of its own. The background may be clear.
    std::shared_ptr<Picture> Render(Camera& camera, int width, int height, Color background = {0, 0, 0, 0});
    /// The last frame, as it is shown; none before the first.
    std::shared_ptr<Picture> Capture();
    /// Prepares the letters of a text, for whoever knows what will be written.
    void ExpectLetters(std::string_view text);

    const DrawStatistics& GetStatistics() const { return store.statistics; }

private:
    void DrawTextures();
    void DrawInto(DrawTarget& target, Camera& camera, Color background);
    void DrawCamera(const Camera& camera, const std::vector<CanvasPaint>& canvases, const DrawTarget& target,
                    Area pixels, Color background, bool drawsSky);
    void DrawCanvases(const std::vector<CanvasPaint>& canvases, const DrawTarget& target, const View& view,
                      const Camera* camera);

    World& world;
    GpuStore store;
    ShaderBlock viewBlock{ShaderBlock::View};
    Sunlight sun;
    ModelPass models;
    CrowdPass crowds;
    EffectPass effects;
    PaintPass paint;
    std::unique_ptr<DrawTarget> smooth;  // what the screen gets; its own edges would be rough
    std::vector<Camera*> cameras;
    std::map<uint64_t, std::pair<Ref<RenderTexture>, std::unique_ptr<DrawTarget>>> targets;
    int frame = 0;
    bool isSweepDue = false;  // a scene has gone, and with it what it showed
};

}  // namespace Corvane::Engine
