#pragma once

#include <deque>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

class Graphic;

enum class CanvasPlace { Screen, Camera, World };

/// Shows the graphics below its object. Windows hide by switching their canvas off and go on working. A nested canvas
/// has its own switches; its rectangle is like any other.
class Canvas : public Component {
public:
    static void Describe(Type<Canvas>& type);

    CanvasPlace place = CanvasPlace::Screen;
    Ref<Camera> camera;  ///< whose view it fills at `distance`, or through which it is touched in the world
    float distance = 10;
    int sortingOrder = 0;  ///< a nested canvas without its own order is drawn with the outer one
    bool hasOwnOrder = false;
    bool catchesPointer = true;  ///< visible but untouchable is a normal state

    /// The layout grows with the screen until a screen of this size would fill its width or its height.
    Vec2 reference{1920, 1080};

    bool IsNested() const;
    /// The outermost canvas.
    const Canvas& Root() const;
    int EffectiveOrder() const;
    /// Pixels (or world units) of one layout unit.
    float ScaleFactor() const;
    /// Fits its rectangle to the screen or camera; done every frame, and at once when asked.
    void Fit();

    void OnCreate() override;
    void OnEnable() override;
    void OnStart() override;
};

/// Fades and blocks everything below its object.
class Group : public Component {
public:
    static void Describe(Type<Group>& type);
    float alpha = 1;
    bool isInteractable = true;
    bool catchesPointer = true;
};

/// Hides whatever the children of its object show outside its rectangle.
class Clip2D : public Component {
public:
    static void Describe(Type<Clip2D>& type);
    /// Layout units over which they fade at the lower and at the upper edge.
    float fadeBelow = 0, fadeAbove = 0;
};

/// All canvases, in the order of drawing: collects what they show and finds what lies under a point.
class Canvases {
public:
    explicit Canvases(World& world);

    /// Fits all canvases and gathers their graphics; only those that one camera sees, if there is one. The result is
    /// good until the next call.
    const std::vector<CanvasPaint>& Paint(const Camera* only = nullptr);
    /// The order in which to draw them, as places in what Paint answers.
    const std::vector<size_t>& DrawOrder() const { return drawOrder; }
    /// All that is there to see, in the order of drawing: the topmost last.
    std::vector<const Graphic*> Seen();
    /// The topmost graphic under a point of the screen that catches pointers; none if there is none.
    Graphic* Pick(Vec2 screenPoint);

private:
    /// The rectangle outside which nothing shows, as one object sees it.
    struct Clip {
        const Object* object = nullptr;
        Area area;
        std::shared_ptr<PaintClip> planes = std::make_shared<PaintClip>();
    };
    /// What an object has from those above it.
    struct Inherited {
        size_t canvas = 0;  // in `paint`
        float alpha = 1;
        bool catches = true;
        Vec3 carried{0};
        const Clip* clip = nullptr;
        const Clip* screen = nullptr;  // none for what stands in the world
    };
    struct Shown : Inherited {
        const Graphic* graphic;
    };
    void FitAll(const Camera* only);
    void Gather(const Camera* only);
    void Visit(const Object& object, Inherited from);
    static bool IsHidden(const Shown& one);
    size_t Open(const Canvas& canvas);
    /// `narrowing` is how much a clip that is seen in perspective narrows with each unit towards the eye.
    const Clip& AddClip(const Object& object, const Clip* outer, float narrowing = 0);

    World& world;
    std::vector<CanvasPaint> paint;
    size_t opened = 0;
    std::vector<size_t> drawOrder;
    std::vector<Shown> shown;  // in the order of drawing within each canvas
    std::deque<Clip> clips;    // they stay where they are
    size_t clipped = 0;
};

// Points of the screen (pixels from the lower left) and of a rectangle (layout units from its pivot).
Vec2 ScreenToRect(const Object& object, Vec2 screenPoint);
Vec2 RectToScreen(const Object& object, Vec2 localPoint);
bool RectContains(const Object& object, Vec2 screenPoint);

/// The area of the screen around an object's rectangle, in pixels, whatever hides it.
Area BoxOf(const Object& object);
/// What lists leave of it.
Area UncutPart(const Object& object);

}  // namespace Corvane::Engine
