#pragma once

#include "engine/draw/CrowdPass.h"
#include "engine/draw/DaylightRenderer.h"
#include "engine/draw/EffectPass.h"
#include "engine/draw/ModelPass.h"
#include "engine/draw/paint/CanvasPass.h"
#include "engine/draw/paint/ScreenCache.h"

namespace Corvane::Engine {

class RenderTarget;

/// Draws the world with OpenGL ES 3.0. Requires a current context. There is no renderer in headless mode.
class Renderer {
public:
    explicit Renderer(World& world);
    ~Renderer();
    /// The current renderer, or nullptr in headless mode.
    static Renderer* Current();

    /// Draws all active cameras in order, then the screen canvases. If nothing has changed since the last frame, draws
    /// nothing and returns false, so that the GPU can stay idle.
    bool DrawFrame();
    /// Makes the next frame redraw everything. Call this if the screen may have lost its contents.
    void InvalidateScreen();
    /// The rendering resolution of the 3D world, as a fraction of the screen's width and height. Doesn't affect screen
    /// canvases.
    float resolutionScale = 1;
    /// Whether the last frame showed the 3D world, and not only canvases.
    bool IsWorldVisible() const;
    /// Whether the last frame showed everything. During play, frames are drawn without assets that are still loading.
    bool IsFrameComplete() const;
    /// Whether the remaining shaders can be compiled without noticeably blocking the game.
    bool AreShadersReady() const { return !shaderQueue.WillBlock(); }
    /// Uploads more data per frame, at the cost of longer frames. Call every frame while a loading screen is shown.
    void AllowLongFrame() { gpuResources.allowsLongFrame = true; }
    /// Takes a screenshot. Waits for the GPU.
    std::shared_ptr<Picture> CaptureScreenshot();

    /// Renders a camera and its canvases into a texture with a transparent background. The pixels exist only on the
    /// GPU.
    std::shared_ptr<const Picture> RenderToTexture(Camera& camera, int width, int height);
    /// Uploads some of the assets that the camera shows. Call every frame until it returns true, so that
    /// RenderToTexture doesn't cause a long frame.
    bool PrepareRenderToTexture(Camera& camera, int width, int height);
    /// Whether a texture from RenderToTexture still exists. Some phones clear GPU memory while the app is in the
    /// background.
    bool HasTexture(const std::shared_ptr<const Picture>& picture) const { return gpuResources.HasTexture(picture); }
    /// Generates the glyphs of a text in advance, so that they don't delay the frame in which it is first shown.
    void PrepareGlyphs(std::string_view text);

    const DrawStatistics& GetStatistics() const { return gpuResources.statistics; }

private:
    void CollectVisibleCameras();
    void CollectCanvases();
    bool HasOnlyCanvases() const;
    bool RedrawChangedCanvases();
    void DrawWholeScreen();
    void PrepareNextFrame();
    bool IsScreenAntialiased();
    void DrawRenderTextures();
    void DrawCameraInto(RenderTarget& target, Rect area, Camera& camera, Color background);
    template <class Action>
    void RunWithScreenSize(Vec2 size, Action action);
    // The following functions draw into `target`, or to the screen if it is nullptr. If `worldTarget` isn't nullptr,
    // cameras render into it first, and the result is then scaled to fill `target`.
    void DrawFrameInto(const RenderTarget* target, const RenderTarget* worldTarget = nullptr);
    void DrawCamerasAndCanvases(const std::vector<PaintedCanvas>& paintedCanvases, const RenderTarget* target,
                                Vec2 size, const RenderTarget* worldTarget = nullptr);
    void DrawCameras(const std::vector<PaintedCanvas>& paintedCanvases, const RenderTarget* target, Vec2 size);
    void BlurScreen(const std::vector<PaintedCanvas>& paintedCanvases);
    bool IsBlurDue(const std::shared_ptr<const Picture>& backdrop) const;
    bool IsAnyBlurDue() const;
    bool CoversScreen(const PaintedCanvas& canvas) const;
    void DrawCamera(const Camera& camera, const std::vector<PaintedCanvas>& paintedCanvases, const RenderTarget* target,
                    Rect viewport, Color background, bool hasSky);
    void DrawCanvases(const std::vector<PaintedCanvas>& paintedCanvases, const RenderTarget* target,
                      const Camera* camera);

    World& world;
    GpuResources gpuResources;
    ShaderQueue shaderQueue;
    UniformBlock viewBlock{UniformBlock::View, sizeof(Mat4)};
    DaylightRenderer daylightRenderer;
    ModelPass modelPass;
    CrowdPass crowdPass;
    EffectPass effectPass;
    CanvasPass canvasPass;
    std::deque<std::function<void()>> glyphTasks;  // each task prepares some glyphs; one task runs per frame
    const Shader blurShader{world.GetService<Content>(), "sky.vert", "blur.frag"};
    const Shader blitShader{world.GetService<Content>(), "sky.vert", "stretch.frag"};
    ScreenCache screenCache{canvasPass, blitShader};
    std::optional<bool> isScreenAntialiased;
    std::unique_ptr<RenderTarget> antialiasedTarget;  // the whole frame, for screens without antialiasing
    std::unique_ptr<RenderTarget> scaledTarget;       // target for cameras if resolutionScale isn't 1
    // The render target for CaptureScreenshot(). It is reused, because creating a new one each time would fragment the
    // heap.
    std::unique_ptr<RenderTarget> captureTarget;
    std::vector<Camera*> cameras;                          // cameras that draw to the screen
    const std::vector<PaintedCanvas>* canvases = nullptr;  // valid until the canvases of a single camera are painted
    std::vector<const PaintedCanvas*> visibleCanvases;     // in drawing order
    std::map<uint64_t, std::pair<Ref<RenderTexture>, std::unique_ptr<RenderTarget>>> renderTextureTargets;
    int frameNumber = 0;
    int unchangedFrameCount = 0;  // number of successive frames without a change or a blocking compilation
    std::vector<const Picture*> changingPictures;  // textures that are redrawn every frame
    bool wasFrameIncomplete = true;
    bool isBlurIncomplete = false;
    int nextCleanupFrame = 0;  // the frame in which `gpuResources` next frees unused data
};

}  // namespace Corvane::Engine
