#pragma once

#include "engine/draw/CrowdPass.h"
#include "engine/draw/EffectPass.h"
#include "engine/draw/ModelPass.h"
#include "engine/draw/Sunlight.h"
#include "engine/draw/paint/Page.h"
#include "engine/draw/paint/PaintPass.h"

namespace Corvane::Engine {

class DrawTarget;

/// Draws the world with OpenGL ES 3.0. Needs a current context; without one there is no Renderer and nothing draws.
class Renderer {
public:
    explicit Renderer(World& world);
    ~Renderer();
    /// The one that draws now; none in headless runs.
    static Renderer* Find();

    /// Draws every active camera in its order, then the canvases of the screen. Answers false if nobody could tell that
    /// from what the screen shows already: then nothing was drawn, and the graphics chip may sleep.
    bool DrawFrame();
    /// The screen may have lost what it showed.
    void Forget();
    /// What cameras see is drawn with this share of the screen's width and height, and stretched. Words stay sharp.
    float sharpness = 1;
    /// Whether the last picture showed a world, and not only windows.
    bool IsWorldSeen() const;
    /// Whether the last picture of the screen showed all there is. While somebody plays, things on their way are left
    /// out.
    bool IsComplete() const;
    /// Whether nothing will have to wait for the driver's compiler, as far as that would be felt.
    bool HasShaders() const { return !shaders.NeedsQuiet(); }
    /// Called for each picture by somebody who waits for that and minds no long frames: more comes with the next one.
    void Hurry() { store.isAwaited = true; }
    /// Draws the same into a picture in the program's memory, and waits for the graphics chip.
    std::shared_ptr<Picture> Capture();

    /// What one camera sees, with the canvases that belong to it, as a picture of its own on a clear ground. It
    /// has a size, but its pixels stay with the graphics chip.
    std::shared_ptr<const Picture> Render(Camera& camera, int width, int height);
    /// Sends a part of what it will show to the chip. Answers whether all is there, so that Render takes no long frame.
    bool Prepare(Camera& camera, int width, int height);
    /// Whether such a picture can still be shown. Some phones clear the chip while the player is away.
    bool Has(const std::shared_ptr<const Picture>& picture) const { return store.Knows(picture); }
    /// Prepares the letters of a text, for whoever knows what will be written.
    void ExpectLetters(std::string_view text);

    const DrawStatistics& GetStatistics() const { return store.statistics; }

private:
    void Look();
    void FindShown();
    bool IsPage() const;
    bool DrawPage();
    void DrawScreen();
    void PrepareNext();
    bool IsScreenSmooth();
    void DrawTextures();
    void DrawInto(DrawTarget& target, Area picture, Camera& camera, Color background);
    template <class Action>
    void WithScreen(Vec2 size, Action action);
    // All draw into `apart`; none: onto the screen.
    void Draw(const DrawTarget* apart, const DrawTarget* small = nullptr);
    void DrawAll(const std::vector<CanvasPaint>& canvases, const DrawTarget* apart, Vec2 size,
                 const DrawTarget* small = nullptr);
    void DrawCameras(const std::vector<CanvasPaint>& canvases, const DrawTarget* apart, Vec2 size);
    void BlurScreen(const std::vector<CanvasPaint>& canvases);
    bool IsBlurDue(const std::shared_ptr<const Picture>& behind) const;
    bool IsAnyBlurDue() const;
    bool HidesAll(const CanvasPaint& canvas) const;
    void DrawCamera(const Camera& camera, const std::vector<CanvasPaint>& canvases, const DrawTarget* apart,
                    Area pixels, Color background, bool drawsSky);
    void DrawCanvases(const std::vector<CanvasPaint>& canvases, const DrawTarget* apart, const Camera* camera);

    World& world;
    GpuStore store;
    ShaderQueue shaders;
    ShaderBlock viewBlock{ShaderBlock::View, sizeof(Mat4)};
    Sunlight sun;
    ModelPass models;
    CrowdPass crowds;
    EffectPass effects;
    PaintPass paint;
    std::deque<std::function<void()>> letters;  // that are to be prepared, some after each picture
    const Shader blur{world.Use<Content>(), "sky.vert", "blur.frag"};
    const Shader stretch{world.Use<Content>(), "sky.vert", "stretch.frag"};
    Page page{paint, stretch};
    std::optional<bool> isScreenSmooth;
    std::unique_ptr<DrawTarget> smooth;                  // what a screen gets whose own edges would be rough
    std::unique_ptr<DrawTarget> small;                   // what cameras see, if they are to see fewer points
    std::unique_ptr<DrawTarget> captured;                // for files: to make one for each wears out a heap
    std::vector<Camera*> cameras;                        // of the screen
    const std::vector<CanvasPaint>* canvases = nullptr;  // all, until one camera's are painted
    std::vector<const CanvasPaint*> shown;               // in the order of drawing
    std::map<uint64_t, std::pair<Ref<RenderTexture>, std::unique_ptr<DrawTarget>>> targets;
    int frame = 0;
    int still = 0;                       // pictures that showed nothing new, one after the other
    std::vector<const Picture*> moving;  // drawn anew for each picture of the screen
    bool hasLeftOut = true;              // something, in the last picture of the screen
    bool isBlurPartial = false;          // something was still on its way to the chip
    int nextSweep = 0;                   // of what the chip still has of things that are gone
};

}  // namespace Corvane::Engine
