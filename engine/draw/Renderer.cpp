/*
 * Turns the world's cameras and canvases into an image on the screen, in a texture or in a
 * screenshot. DrawFrame begins with CollectVisibleCameras, which updates the render textures and
 * then fills `cameras` and `canvases`, on which the later steps rely. If only screen canvases are
 * visible, the screen cache redraws what has changed; otherwise DrawWholeScreen chooses the
 * targets and passes them down until DrawCamera runs the passes for each camera and DrawCanvases
 * puts the screen's canvases on top. Uploads that are deferred on the way mark the frame as
 * incomplete, and then the next one can't reuse it.
 */
#include "engine/draw/Renderer.h"

#include <chrono>

#include <GLES3/gl3.h>

#include "engine/base/Text.h"
#include "engine/draw/MeshBuildQueue.h"
#include "engine/draw/RenderTarget.h"
#include "engine/ui/Graphic.h"

namespace Corvane::Engine {

namespace {
Renderer* current = nullptr;
constexpr Color kEmptyScreen = Color::FromHex(0x0c1c36), kClear{0, 0, 0, 0};
constexpr int kSweepFrames = 600;
// Number of frames to wait after a scene change before freeing unused GPU data, so that the first frame doesn't take
// even longer.
constexpr int kSceneFrames = 5;
}  // namespace

Renderer::Renderer(World& world)
    : world(world),
      daylightRenderer(world),
      modelPass(world, gpuResources, shaderQueue),
      crowdPass(world, gpuResources, shaderQueue),
      effectPass(world, gpuResources, shaderQueue),
      canvasPass(world, gpuResources, shaderQueue) {
    shaderQueue.Add(blurShader);
    shaderQueue.Add(blitShader);
    current = this;
    world.scenes.sceneLoaded.Subscribe(this, [this](Scene&) { nextCleanupFrame = frameNumber + kSceneFrames; });
}
Renderer::~Renderer() {
    world.scenes.sceneLoaded.Unsubscribe(this);
    current = nullptr;
}
Renderer* Renderer::Current() { return current; }

// ---- One camera ----

void Renderer::DrawCanvases(const std::vector<PaintedCanvas>& paintedCanvases, const RenderTarget* target,
                            const Camera* camera) {
    const bool isFlat = !camera && !IsWorldVisible();
    // This list is shared with CollectCanvases, whose result is lost here.
    visibleCanvases.clear();
    for (const size_t index : world.GetService<CanvasSystem>().DrawOrder()) {
        const PaintedCanvas& canvas = paintedCanvases[index];
        // Canvases in the world show up in each camera whose mask has their layer, others just
        // with the camera they belong to. Without a camera, that leaves the screen's own canvases.
        const bool isShown =
            canvas.isInWorld ? camera && (camera->layerMask >> canvas.layer & 1) : canvas.camera == camera;
        if (!isShown) continue;
        if (CoversScreen(canvas)) visibleCanvases.clear();
        const auto& backdrop = canvas.drawList.blurredBackdrop;
        // The blur shows what lies below, so the canvases gathered so far must be drawn first.
        // Without a target nothing can be copied here, and BlurScreen has to make the blur
        // beforehand.
        if (target && backdrop && IsBlurDue(backdrop)) {
            canvasPass.Draw(visibleCanvases, isFlat);
            visibleCanvases.clear();
            target->CopyBlurredToTexture(blurShader, gpuResources.Bind(backdrop), backdrop->Size());
        }
        visibleCanvases.push_back(&canvas);
    }
    canvasPass.Draw(visibleCanvases, isFlat);
}

void Renderer::DrawCamera(const Camera& camera, const std::vector<PaintedCanvas>& paintedCanvases,
                          const RenderTarget* target, Rect viewport, Color background, bool hasSky) {
    const RenderView view = RenderView::FromCamera(camera);
    const RenderView* shadowView = daylightRenderer.SetUpShadowView(camera);
    modelPass.CollectDrawCalls(view, shadowView);
    if (shadowView) {
        viewBlock.Upload(&shadowView->worldToClip, sizeof(Mat4));
        daylightRenderer.BeginShadowPass();
        modelPass.DrawShadows();
        DaylightRenderer::EndShadowPass();
    }

    // Bind the render target as late as possible, because phones only keep it in on-chip memory until another target is
    // bound.
    glBindFramebuffer(GL_FRAMEBUFFER, target ? target->Framebuffer() : 0);
    glViewport(int(viewport.min.x), int(viewport.min.y), int(viewport.size.x), int(viewport.size.y));
    // Multiplied by alpha to match the blending below, which expects colours of that kind.
    glClearColor(background.r * background.a, background.g * background.a, background.b * background.a, background.a);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);

    viewBlock.Upload(&view.worldToClip, sizeof(Mat4));
    daylightRenderer.UploadUniforms(view);
    glEnable(GL_DEPTH_TEST);
    glEnable(GL_CULL_FACE);
    glFrontFace(GL_CW);
    glDisable(GL_BLEND);
    // Opaque things come first, since blended ones need their colours and depths.
    modelPass.DrawOpaque();
    crowdPass.Draw(view);
    modelPass.DrawOutlines();
    if (hasSky) daylightRenderer.DrawSky(camera, gpuResources);

    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // Blended things are tested against depth but leave none, so they don't hide each other.
    glDepthMask(GL_FALSE);
    modelPass.DrawTransparent();
    effectPass.DrawDecals(view);
    effectPass.Draw(view, EffectLayer::World);
    DrawCanvases(paintedCanvases, target, &camera);
    effectPass.Draw(view, EffectLayer::Canvas);
    // glClear obeys this mask too, so without this the next camera couldn't clear the depth
    // buffer.
    glDepthMask(GL_TRUE);
}

// ---- Rendering to textures ----

/// Runs `action` with the screen size temporarily set to `size`.
template <class Action>
void Renderer::RunWithScreenSize(Vec2 size, Action action) {
    // RenderView::FromCamera derives the size of a pixel from the screen, so the screen must match
    // the target.
    const Vec2 oldSize = std::exchange(world.GetService<Screen>().size, size);
    action();
    world.GetService<Screen>().size = oldSize;
}

/// Renders a camera into an area of the target, in pixels. The area may extend beyond the target.
void Renderer::DrawCameraInto(RenderTarget& target, Rect area, Camera& camera, Color background) {
    RunWithScreenSize(area.size, [&] {
        const auto& paintedCanvases = world.GetService<CanvasSystem>().PaintCanvases(&camera);
        DrawCamera(camera, paintedCanvases, &target, area, background, false);
    });
    // Canvases are fitted again only after the screen has its old size back, so that no layout for
    // this camera remains.
    world.ForEach<Canvas>([](Canvas& canvas) { canvas.FitToView(); });
    target.FinishDrawing();
}

// Collects draw calls without drawing them, so that missing data is requested. Returns false if
// uploads were deferred; a caller can repeat it until nothing is missing. If frames wait for
// workers, nothing may be deferred.
bool Renderer::PrepareRenderToTexture(Camera& camera, int width, int height) {
    gpuResources.canDeferUploads = !world.framesWaitForWorkers;
    gpuResources.hasDeferredUploads = false;
    RunWithScreenSize(Vec2(width, height), [&] {
        modelPass.CollectDrawCalls(RenderView::FromCamera(camera), daylightRenderer.SetUpShadowView(camera));
    });
    gpuResources.canDeferUploads = false;
    return !gpuResources.hasDeferredUploads;
}

std::shared_ptr<const Picture> Renderer::RenderToTexture(Camera& camera, int width, int height) {
    constexpr int kMaxPixels = 1 << 20;  // number of pixels per strip; with multisampling they take 32 MB of GPU memory
    // Just the size is set, because the image goes straight into the texture that belongs to this
    // picture.
    const auto picture = std::make_shared<Picture>();
    picture->width = width;
    picture->height = height;
    // For 2048 x 1536 pixels the divisor is 3 + 1 = 4, which gives 385 rows: three full strips and
    // one of 381. The added row makes up for what the integer division drops.
    const int rows = height / (width * height / kMaxPixels + 1) + 1;
    for (int firstRow = 0; firstRow < height; firstRow += rows) {
        RenderTarget strip(width, std::min(rows, height - firstRow));
        // The area has the size of the whole picture and is shifted down, so that each strip shows
        // its part of one view.
        DrawCameraInto(strip, {{0, -firstRow}, picture->Size()}, camera, kClear);
        // OpenGL counts from the bottom, so the first strip ends up in the last rows, in the
        // example from 1536 - 0 - 385 = 1151.
        strip.CopyToTexture(gpuResources.Bind(picture), height - firstRow - strip.height);
    }
    return picture;
}

void Renderer::DrawRenderTextures() {
    changingPictures.clear();
    world.ForEach<RenderTexture>([&](RenderTexture& texture) {
        Camera* camera = texture.GetObject().Get<Camera>();
        if (!texture.IsActive() || !camera || !camera->IsActive()) return;
        auto& [owner, target] = renderTextureTargets[texture.EntityId()];
        owner = &texture;
        if (!target || target->width != texture.width || target->height != texture.height) {
            target = std::make_unique<RenderTarget>(texture.width, texture.height);
        }
        DrawCameraInto(*target, {{0, 0}, target->Size()}, *camera, texture.background);
        target->CopyToTexture(gpuResources.Bind(texture.GetTexture()));
        changingPictures.push_back(texture.GetTexture().get());
    });
}

// ---- The screen ----

void Renderer::DrawCameras(const std::vector<PaintedCanvas>& paintedCanvases, const RenderTarget* target, Vec2 size) {
    if (cameras.empty()) {
        glBindFramebuffer(GL_FRAMEBUFFER, target ? target->Framebuffer() : 0);
        glClearColor(kEmptyScreen.r, kEmptyScreen.g, kEmptyScreen.b, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    }
    for (const Camera* camera : cameras) {
        DrawCamera(*camera, paintedCanvases, target, {{0, 0}, size}, camera->background.WithAlpha(1),
                   !camera->isOrthographic);
    }
}

void Renderer::DrawCamerasAndCanvases(const std::vector<PaintedCanvas>& paintedCanvases, const RenderTarget* target,
                                      Vec2 size, const RenderTarget* worldTarget) {
    // The cameras are drawn at the size of the world's target, the screen's canvases at full size.
    // DrawScaledTo leaves the real target bound for them.
    if (worldTarget && IsWorldVisible()) {
        DrawCameras(paintedCanvases, worldTarget, worldTarget->Size());
        worldTarget->FinishDrawing();
        worldTarget->DrawScaledTo(blitShader, target ? target->Framebuffer() : 0, size);
    } else {
        DrawCameras(paintedCanvases, target, size);
    }

    canvasPass.SetUpScreenView(size);
    DrawCanvases(paintedCanvases, target, nullptr);
}

/// Renders the blurred backdrops of dialogs that have just opened. Redraws everything at half the size, because the
/// screen can't be read back, and copying every frame would use too much bandwidth on phones.
void Renderer::BlurScreen(const std::vector<PaintedCanvas>& paintedCanvases) {
    if (!IsAnyBlurDue()) return;
    gpuResources.hasDeferredUploads = false;
    const Vec2 half = glm::max(world.GetService<Screen>().size / 2.0f, Vec2(1));
    const RenderTarget target(int(half.x), int(half.y));
    DrawCamerasAndCanvases(paintedCanvases, &target, target.Size());
    // If data was missing from the image, IsBlurDue stays true and the next frame blurs again.
    isBlurIncomplete = gpuResources.hasDeferredUploads;
}

bool Renderer::IsBlurDue(const std::shared_ptr<const Picture>& backdrop) const {
    return isBlurIncomplete || !gpuResources.HasTexture(backdrop);
}

bool Renderer::IsAnyBlurDue() const {
    return std::ranges::any_of(*canvases, [this](const PaintedCanvas& canvas) {
        // Backdrops of cameras that aren't drawn don't count, since they would stay due as long as
        // that lasts.
        const bool isSeen = !canvas.camera || std::ranges::find(cameras, canvas.camera) != cameras.end();
        return isSeen && canvas.drawList.blurredBackdrop && IsBlurDue(canvas.drawList.blurredBackdrop);
    });
}

/// True if a canvas begins with a blurred backdrop that fills the screen and hides everything behind it.
bool Renderer::CoversScreen(const PaintedCanvas& canvas) const {
    const auto& backdrop = canvas.drawList.blurredBackdrop;
    // A blur that is still due needs what lies behind it, so it can't hide anything yet.
    if (!backdrop || canvas.camera || canvas.isInWorld || IsBlurDue(backdrop)) return false;
    const QuadBatch& first = canvas.drawList[0];
    if (first.picture != backdrop || first.clipPlanes || first.vertices[0].color.a < 1) return false;
    constexpr float kPixel = 0.5f;  // a pixel is covered if its centre is covered
    const Vec2 low(first.vertices[0].position), high(first.vertices[2].position),
        screen = world.GetService<Screen>().size;
    // Corners 0 and 2 are opposite. On a screen 1080 wide, a right edge at 1079.6 passes, as -0.4
    // > -0.5, and one at 1079.4 doesn't.
    return std::max(low.x, low.y) < kPixel && std::min(high.x - screen.x, high.y - screen.y) > -kPixel;
}

/// Updates render textures and collects the cameras and canvases to draw.
void Renderer::CollectVisibleCameras() {
    gpuResources.statistics = {};
    if (++frameNumber >= nextCleanupFrame) {
        nextCleanupFrame = frameNumber + kSweepFrames;
        gpuResources.FreeUnusedResources();
        // Erasing an entry also frees its target's GPU memory.
        std::erase_if(renderTextureTargets, [](const auto& known) { return !known.second.first; });
    }
    // Comes before anything on the screen, which may show these textures.
    DrawRenderTextures();
    cameras.clear();
    world.ForEach<Camera>([&](Camera& camera) {
        if (!camera.IsActive() || camera.GetObject().Get<RenderTexture>()) return;
        // upper_bound inserts behind cameras of equal order, so these keep the order of the loop.
        cameras.insert(std::ranges::upper_bound(cameras, camera.drawOrder, {}, &Camera::drawOrder), &camera);
    });
    canvases = &world.GetService<CanvasSystem>().PaintCanvases();
    const auto hidesAll = [this](const PaintedCanvas& canvas) { return CoversScreen(canvas); };
    // Nothing behind such a canvas needs to be drawn. While a blur is due, though, the cameras are
    // still needed to make it.
    if (!IsAnyBlurDue() && std::ranges::any_of(*canvases, hidesAll)) cameras.clear();
}

// ---- Frames ----

void Renderer::InvalidateScreen() { screenCache.Invalidate(); }

// Unlike DrawCanvases, this takes the canvases of all cameras, for HasOnlyCanvases to judge. Empty
// ones are skipped, so that they don't rule out the quick path.
void Renderer::CollectCanvases() {
    visibleCanvases.clear();
    for (const size_t index : world.GetService<CanvasSystem>().DrawOrder()) {
        const PaintedCanvas& canvas = (*canvases)[index];
        if (CoversScreen(canvas)) visibleCanvases.clear();
        if (canvas.drawList.size() > 0) visibleCanvases.push_back(&canvas);
    }
}

/// Whether parts of the last frame can be reused. This requires that the last frame was complete and that only screen
/// canvases are visible, because the 3D world changes in every frame.
bool Renderer::HasOnlyCanvases() const {
    // A plain camera sees no layers, and being orthographic it draws no sky, so it adds just a
    // background.
    const auto isPlain = [](const Camera* camera) { return camera->layerMask == 0 && camera->isOrthographic; };
    const auto isOnScreen = [](const PaintedCanvas* canvas) { return !canvas->camera && !canvas->isInWorld; };
    return !wasFrameIncomplete && cameras.size() <= 1 && std::ranges::all_of(cameras, isPlain) &&
           std::ranges::all_of(visibleCanvases, isOnScreen) && !IsAnyBlurDue();
}

/// Draws a frame that contains only canvases. Returns false if the screen is already up to date.
bool Renderer::RedrawChangedCanvases() {
    const Color background = cameras.empty() ? kEmptyScreen : cameras.front()->background;
    const ScreenCache::DrawResult outcome =
        screenCache.Draw(visibleCanvases, changingPictures, world.GetService<Screen>().size, background);
    if (outcome == ScreenCache::DrawResult::TooManyChanges) DrawWholeScreen();
    return outcome != ScreenCache::DrawResult::Unchanged;
}

void Renderer::DrawFrameInto(const RenderTarget* target, const RenderTarget* worldTarget) {
    const auto startTime = std::chrono::steady_clock::now();
    // With a target, DrawCanvases can make the blur on the way.
    if (!target) BlurScreen(*canvases);
    DrawCamerasAndCanvases(*canvases, target, world.GetService<Screen>().size, worldTarget);
    const std::chrono::duration<float, std::milli> elapsed = std::chrono::steady_clock::now() - startTime;
    gpuResources.statistics.drawMilliseconds = elapsed.count();
}

bool Renderer::DrawFrame() {
    gpuResources.canDeferUploads = !world.framesWaitForWorkers && frameNumber > 0;  // the first frame must be complete
    // Must precede the uploads of the frame, as it's read at the end.
    gpuResources.hasDeferredUploads = false;
    crowdPass.FinishShaders();
    effectPass.FinishShaders();
    CollectVisibleCameras();
    CollectCanvases();
    bool hasChanged = true;
    if (HasOnlyCanvases()) {
        hasChanged = RedrawChangedCanvases();
    } else {
        // What the cache knows of the screen no longer holds once everything is drawn without it.
        InvalidateScreen();
        DrawWholeScreen();
    }
    unchangedFrameCount = hasChanged ? 0 : unchangedFrameCount + 1;
    PrepareNextFrame();
    // PrepareNextFrame still reads allowsLongFrame, so it's cleared only here. Between frames,
    // uploads can't be deferred.
    gpuResources.canDeferUploads = gpuResources.allowsLongFrame = false;
    wasFrameIncomplete = gpuResources.hasDeferredUploads;
    return hasChanged;
}

void Renderer::PrepareNextFrame() {
    // Minimum number of unchanged frames before each blocking shader compilation, so that touches are still handled in
    // between.
    constexpr int kQuietFrames = 10;
    // The frame number has already gone up, so 1 means the first frame.
    const bool isQuiet = frameNumber == 1 || unchangedFrameCount >= kQuietFrames || gpuResources.allowsLongFrame;
    // Starts the count anew, so that ten more quiet frames pass before the next long compilation.
    if (isQuiet) unchangedFrameCount = 0;
    shaderQueue.CompileNext(isQuiet);
    if (glyphTasks.empty() || world.threadPool.HasExtraTime()) return;
    glyphTasks.front()();
    glyphTasks.pop_front();
}

bool Renderer::IsWorldVisible() const {
    return std::ranges::any_of(cameras, [](const Camera* camera) { return camera->layerMask != 0; });
}

bool Renderer::IsFrameComplete() const {
    if (wasFrameIncomplete || !world.GetService<MeshBuildQueue>().AreCoarsestMeshesReady()) return false;
    const auto isImageLoading = [](const Graphic* graphic) {
        const auto* image = dynamic_cast<const Image*>(graphic);
        return image && image->Sprite().IsLoading();
    };
    if (std::ranges::any_of(world.GetService<CanvasSystem>().VisibleGraphics(), isImageLoading)) return false;
    bool isLoading = false;
    world.ForEach<Model>([&](const Model& model) {
        for (const Material& material : model.materials) isLoading |= model.IsActive() && material.picture.IsLoading();
    });
    return !isLoading;
}

/// Whether the screen's framebuffer is multisampled. Call this as late as possible, because the first call waits for
/// all earlier GL commands.
bool Renderer::IsScreenAntialiased() {
    if (isScreenAntialiased) return *isScreenAntialiased;
    GLint samples = 0;
    // GL_SAMPLES tells of the bound framebuffer, so the screen has to be bound.
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glGetIntegerv(GL_SAMPLES, &samples);
    return *(isScreenAntialiased = samples > 1);
}

void Renderer::DrawWholeScreen() {
    // Rounded down to whole pixels, as the target's size is. Otherwise 1081 * 0.75 = 810.75 would
    // differ from 810 each time, and the target would be created anew in every frame.
    const Vec2 size = world.GetService<Screen>().size,
               scaledSize = glm::max(glm::floor(size * resolutionScale), Vec2(1));
    if (resolutionScale == 1) {
        // At full scale the world is drawn straight into the frame, so the memory is given back.
        scaledTarget.reset();
    } else if (!scaledTarget || scaledTarget->Size() != scaledSize) {
        scaledTarget = std::make_unique<RenderTarget>(int(scaledSize.x), int(scaledSize.y));
    }
    // An antialiased screen is drawn to directly; otherwise the frame goes through a multisampled
    // target and is resolved from there.
    if (IsScreenAntialiased()) return DrawFrameInto(nullptr, scaledTarget.get());
    if (!antialiasedTarget || antialiasedTarget->Size() != size)
        antialiasedTarget = std::make_unique<RenderTarget>(int(size.x), int(size.y));
    DrawFrameInto(antialiasedTarget.get(), scaledTarget.get());
    antialiasedTarget->FinishDrawing();
    antialiasedTarget->CopyToScreen();
}

std::shared_ptr<Picture> Renderer::CaptureScreenshot() {
    const Vec2 size = world.GetService<Screen>().size;
    if (!captureTarget || captureTarget->Size() != size)
        captureTarget = std::make_unique<RenderTarget>(int(size.x), int(size.y));
    CollectVisibleCameras();
    // No target for the world is passed, so screenshots have the full resolution.
    DrawFrameInto(captureTarget.get());
    captureTarget->FinishDrawing();
    return captureTarget->ReadPixels();
}

void Renderer::PrepareGlyphs(std::string_view text) {
    static constexpr std::array kStyles{FontStyle::BoldItalic, FontStyle::Bold, FontStyle::Regular};
    // One task loads the fonts, and one per style follows. PrepareNextFrame runs at most one in
    // each frame, so a text takes four frames or more.
    glyphTasks.push_back([this] {
        for (const FontStyle style : kStyles) world.GetService<FontCache>().Preload(style);
    });
    for (const FontStyle style : kStyles) {
        // The text is copied, because the view may be gone when the task runs.
        glyphTasks.push_back([this, style, text = std::string(text)] {
            const Font& font = world.GetService<FontCache>().GetFont(style);
            for (size_t at = 0; at < text.size();) canvasPass.PrefetchGlyph(font.GetGlyph(NextCodePoint(text, at)));
        });
    }
}

}  // namespace Corvane::Engine
