#pragma once

#include <deque>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

class Graphic;

enum class CanvasSpace { Screen, Camera, World };

/// Displays the graphics on its object and all descendants. To hide a dialog, only its canvas is disabled, so that its
/// other components keep running. A nested canvas has its own settings, but its rectangle is laid out like any other.
class Canvas : public Component {
public:
    static void Describe(Type<Canvas>& type);

    CanvasSpace space = CanvasSpace::Screen;
    /// The camera whose view the canvas fills at `distance`. For a canvas in the world, the camera that is used for hit
    /// tests.
    Ref<Camera> camera;
    float distance = 10;
    int sortingOrder = 0;  ///< a nested canvas without its own order is drawn with the outer one
    bool hasOwnOrder = false;
    bool catchesPointer = true;  ///< if false, the canvas is visible but can't be touched

    /// The reference size of the layout. It is scaled so that an area of this size just fits into the screen.
    Vec2 referenceSize{1920, 1080};

    bool IsNested() const;
    const Canvas& RootCanvas() const;
    int EffectiveOrder() const;
    /// The size of a layout unit: in pixels for a screen canvas, otherwise in world units.
    float ScaleFactor() const;
    /// Fits the canvas to the screen or to its camera's view. This also happens every frame.
    void Fit();

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
};

/// Fades or disables its object and all descendants.
class Group : public Component {
public:
    static void Describe(Type<Group>& type);
    float alpha = 1;
    bool isInteractable = true;
    bool catchesPointer = true;
};

/// Clips everything below its object to the object's rectangle.
class Clip2D : public Component {
public:
    static void Describe(Type<Clip2D>& type);
    /// The height of the fades at the lower and upper edge, in layout units.
    float fadeBelow = 0, fadeAbove = 0;
};

/// Paints all canvases into lists of quads, and finds the graphic at a point.
class CanvasSystem {
public:
    explicit CanvasSystem(World& world);

    /// Lays out and paints all canvases, or only those that one camera sees. The result is valid until the next call of
    /// Paint(), VisibleGraphics() or HitTest().
    const std::vector<PaintedCanvas>& Paint(const Camera* onlyCamera = nullptr);
    /// The drawing order of the canvases, as indices into the result of Paint().
    const std::vector<size_t>& DrawOrder() const { return drawOrder; }
    /// All visible graphics in drawing order, the topmost last.
    std::vector<const Graphic*> VisibleGraphics();
    /// The topmost graphic that catches pointers at a screen point, or nullptr.
    Graphic* HitTest(Vec2 screenPoint);

private:
    /// A clipping rectangle in the local space of one object.
    struct Clip {
        const Object* object = nullptr;
        Area area;
        std::shared_ptr<PaintClip> planes = std::make_shared<PaintClip>();
    };
    struct InheritedState {
        size_t canvasIndex = 0;  // index in `paint`
        float alpha = 1;
        bool catchesPointer = true;
        Vec3 offset{0};
        const Clip* clip = nullptr;
        const Clip* screenClip = nullptr;  // nullptr for canvases in the world
    };
    struct VisibleGraphic : InheritedState {
        const Graphic* graphic;
    };
    void FitCanvases(const Camera* onlyCamera);
    void CollectGraphics(const Camera* onlyCamera);
    void CollectFrom(const Object& object, InheritedState inherited);
    static bool IsHidden(const VisibleGraphic& item);
    size_t AddCanvas(const Canvas& canvas);
    /// Adds the clipping rectangle of an object, which is further clipped by `outer` unless that is nullptr.
    /// `narrowing` is how much the clip narrows per unit towards a perspective camera.
    const Clip& AddClip(const Object& object, const Clip* outer, float narrowing = 0);

    World& world;
    std::vector<PaintedCanvas> paintedCanvases;
    size_t canvasCount = 0;
    std::vector<size_t> drawOrder;
    std::vector<VisibleGraphic> visibleGraphics;  // in drawing order within each canvas
    std::deque<Clip> clips;                       // a deque, because pointers must stay valid
    size_t clipCount = 0;
};

// Screen points are in pixels from the lower left, local points in layout units from the pivot.
Vec2 ScreenToRect(const Object& object, Vec2 screenPoint);
Vec2 RectToScreen(const Object& object, Vec2 localPoint);
bool RectContains(const Object& object, Vec2 screenPoint);

/// An object's bounding box on the screen in pixels, including hidden parts.
Area ScreenBounds(const Object& object);
/// An object's bounding box on the screen in pixels, clipped by every active Clip2D above the object.
Area VisibleScreenBounds(const Object& object);

}  // namespace Corvane::Engine
