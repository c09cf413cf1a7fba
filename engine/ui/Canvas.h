#pragma once

#include <deque>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

class Graphic;

enum class CanvasSpace { Screen, Camera, World };

/// Displays the graphics on its object and all descendants. To hide a dialog, disable only its canvas, so that its
/// other components keep running. A canvas can be nested in another one, for example to have its own sorting order.
class Canvas : public Component {
public:
    static void Describe(Type<Canvas>& type);

    CanvasSpace space = CanvasSpace::Screen;
    /// For CanvasSpace::Camera, the camera whose view the canvas fills. For CanvasSpace::World, the camera that is used
    /// for hit tests. nullptr stands for the main camera.
    Ref<Camera> camera;
    float cameraDistance = 10;
    int sortingOrder = 0;  ///< a nested canvas without its own order is drawn with the outer one
    bool overridesSortingOrder = false;
    bool receivesPointerEvents = true;  ///< if false, the canvas is visible but can't be touched

    /// The reference resolution, in layout units. The canvas is scaled so that an area of this size just fits on the
    /// screen.
    Vec2 referenceSize{1920, 1080};

    bool IsNested() const;
    const Canvas& RootCanvas() const;
    int EffectiveSortingOrder() const;
    /// The size of a layout unit: in pixels for a canvas on the screen, otherwise in world units.
    float ScaleFactor() const;
    /// Resizes the canvas to fill the screen or its camera's view. Also called automatically every frame.
    void FitToView();

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
};

/// Sets the opacity and the interactivity of its object and all descendants.
class Group : public Component {
public:
    static void Describe(Type<Group>& type);
    float alpha = 1;
    bool isInteractable = true;
    bool receivesPointerEvents = true;
};

/// Clips all descendants of its object to the object's rectangle.
class Clip2D : public Component {
public:
    static void Describe(Type<Clip2D>& type);
    /// The height of the fade-out at the lower and the upper edge, in layout units.
    float fadeBelow = 0, fadeAbove = 0;
};

/// Converts all canvases to lists of quads for the renderer, and performs hit tests.
class CanvasSystem {
public:
    explicit CanvasSystem(World& world);

    /// Updates the layout of all canvases and returns their quads. If `cameraFilter` is set, only includes canvases
    /// that this camera sees. The result is valid until the next call of PaintCanvases(), VisibleGraphics() or
    /// HitTest().
    const std::vector<PaintedCanvas>& PaintCanvases(const Camera* cameraFilter = nullptr);
    /// The drawing order of the canvases, as indices into the result of PaintCanvases().
    const std::vector<size_t>& DrawOrder() const { return drawOrder; }
    /// All visible graphics, from back to front.
    std::vector<const Graphic*> VisibleGraphics();
    /// The topmost graphic that receives pointer events at `screenPoint`, or nullptr.
    Graphic* HitTest(Vec2 screenPoint);

private:
    /// A clipping rectangle in the local coordinates of `object`.
    struct ClipRegion {
        const Object* object = nullptr;
        Rect area;
        std::shared_ptr<ClipPlanes> clipPlanes = std::make_shared<ClipPlanes>();
    };
    struct InheritedState {
        size_t canvasIndex = 0;  // index in `paintedCanvases`
        float alpha = 1;
        bool receivesPointerEvents = true;
        Vec3 offset{0};
        const ClipRegion* clipRegion = nullptr;
        const ClipRegion* canvasClipRegion = nullptr;  // nullptr for canvases in the world
    };
    struct CollectedGraphic : InheritedState {
        const Graphic* graphic;
    };
    void FitCanvases(const Camera* cameraFilter);
    void CollectGraphics(const Camera* cameraFilter);
    void CollectGraphicsInTree(const Object& object, InheritedState inherited);
    static bool IsHidden(const CollectedGraphic& item);
    size_t AddCanvas(const Canvas& canvas);
    /// Adds a clip region for an object's rectangle, intersected with `outerClip` unless that is nullptr. For
    /// perspective cameras, `shrinkPerDepth` is the fraction by which the region shrinks per unit of distance towards
    /// the camera.
    const ClipRegion& AddClipRegion(const Object& object, const ClipRegion* outerClip, float shrinkPerDepth = 0);

    World& world;
    std::vector<PaintedCanvas> paintedCanvases;
    size_t canvasCount = 0;
    std::vector<size_t> drawOrder;
    std::vector<CollectedGraphic> collectedGraphics;  // in drawing order within each canvas
    std::deque<ClipRegion> clipRegions;               // a deque, because pointers must stay valid
    size_t clipRegionCount = 0;
};

// Converts a screen point, in pixels from the lower left, to the object's local coordinates, in layout units from its
// pivot.
Vec2 ScreenToLocal(const Object& object, Vec2 screenPoint);
Vec2 LocalToScreen(const Object& object, Vec2 localPoint);
bool RectContains(const Object& object, Vec2 screenPoint);

/// The bounding box of an object on the screen, in pixels. Includes parts that are clipped.
Rect ScreenBounds(const Object& object);
/// The bounding box of an object's visible part on the screen, in pixels. Parts clipped by a Clip2D aren't included.
Rect VisibleScreenBounds(const Object& object);

}  // namespace Corvane::Engine
