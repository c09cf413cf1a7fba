#include "engine/ui/Canvas.h"

#include "engine/scene/Camera.h"
#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"

namespace Corvane::Engine {

namespace {
const Register<Canvas> kCanvas;
const Register<Group> kGroup;
const Register<Clip2D> kClip;
}  // namespace

void Canvas::Describe(Type<Canvas>& type) {
    type.Field("place", &Canvas::place);
    type.Field("camera", &Canvas::camera).Optional();
    type.Field("distance", &Canvas::distance);
    type.Field("sortingOrder", &Canvas::sortingOrder);
    type.Field("hasOwnOrder", &Canvas::hasOwnOrder);
    type.Field("catchesPointer", &Canvas::catchesPointer);
    type.Field("reference", &Canvas::reference);
    type.Field("match", &Canvas::match);
}

void Group::Describe(Type<Group>& type) {
    type.Field("alpha", &Group::alpha);
    type.Field("isInteractable", &Group::isInteractable);
    type.Field("catchesPointer", &Group::catchesPointer);
}

void Clip2D::Describe(Type<Clip2D>&) {}

// ---- Place and size ----

bool Canvas::IsNested() const {
    const Object* parent = GetObject().Parent();
    return parent && parent->GetInParents<Canvas>();
}

const Canvas& Canvas::Root() const {
    const Canvas* root = this;
    while (const Object* parent = root->GetObject().Parent()) {
        const Canvas* outer = parent->GetInParents<Canvas>();
        if (!outer) break;
        root = outer;
    }
    return *root;
}

int Canvas::EffectiveOrder() const {
    for (const Canvas* canvas = this;;) {
        const Object* parent = canvas->GetObject().Parent();
        const Canvas* outer = parent ? parent->GetInParents<Canvas>() : nullptr;
        if (canvas->hasOwnOrder || !outer) return canvas->sortingOrder;
        canvas = outer;
    }
}

namespace {
/// Pixels of one layout unit on a screen.
float PixelsPerUnit(const Canvas& canvas, Vec2 screen) {
    const Vec2 share = glm::max(screen, Vec2(1)) / canvas.reference;
    return std::exp2(std::lerp(std::log2(share.x), std::log2(share.y), canvas.match));
}

const Camera* CameraOf(const Canvas& canvas) {
    if (canvas.place != CanvasPlace::Camera) return nullptr;
    return canvas.camera ? canvas.camera.Get() : Camera::Main(canvas.GetWorld());
}

void Place(Object& object, Vec3 position, Quat rotation, float scale) {
    if (object.Position() != position) object.SetPosition(position);
    if (object.Rotation() != rotation) object.SetRotation(rotation);
    if (object.LocalScale().x != scale) object.SetLocalScale(Vec3(scale));
}
}  // namespace

float Canvas::ScaleFactor() const {
    const Canvas& root = Root();
    if (root.place == CanvasPlace::World) return root.GetObject().Scale().x;
    const Camera* eye = CameraOf(root);
    const Vec2 pixels = eye ? eye->PixelSize() : GetWorld().Use<Screen>().size;
    const float scale = PixelsPerUnit(root, pixels);
    if (!eye) return scale;
    const float halfHeight = eye->isOrthographic ? eye->halfHeight : root.distance * std::tan(Radians(eye->fieldOfView) / 2);
    return scale * 2 * halfHeight / pixels.y;
}

void Canvas::Fit() {
    if (place == CanvasPlace::World || IsNested()) return;
    Object& object = GetObject();
    Rect& rect = object.AddRect();
    const Camera* eye = CameraOf(*this);
    const Vec2 pixels = eye ? eye->PixelSize() : GetWorld().Use<Screen>().size;
    rect.SetSizeDelta(pixels / PixelsPerUnit(*this, pixels));
    if (eye) {
        const Object& at = eye->GetObject();
        Place(object, at.Position() + at.Forward() * distance, at.Rotation(), ScaleFactor());
    } else {
        Place(object, Vec3(pixels / 2.0f, 0), Quat(1, 0, 0, 0), ScaleFactor());
    }
}

void Canvas::OnEnable() { Fit(); }
void Canvas::OnStart() { Fit(); }

// ---- What is shown ----

/// What an object inherits on the way down its canvas.
struct Canvases::Walk {
    size_t canvas = 0;  // in `paint`
    const Object* space = nullptr;  // whose plane clips are measured in
    Color tint;
    bool catches = true;
    std::shared_ptr<const std::array<Vec4, 4>> clip;
    Area clipArea{{-1e9f, -1e9f}, {2e9f, 2e9f}};
};

void Canvases::FitAll() {
    world.ForEach<Canvas>([](Canvas& canvas) {
        if (canvas.IsEnabled()) canvas.Fit();
    });
}

CanvasPaint& Canvases::Open(const Canvas& canvas) {
    if (painted == paint.size()) paint.emplace_back();
    CanvasPaint& next = paint[painted++];
    const Canvas& root = canvas.Root();
    next.camera = const_cast<Camera*>(CameraOf(root));
    next.sortingOrder = canvas.EffectiveOrder();
    next.isInWorld = root.place == CanvasPlace::World;
    next.layer = canvas.GetObject().Layer();
    next.quads.Clear();
    return next;
}

namespace {

Area Overlap(const Area& a, const Area& b) {
    const Vec2 min = glm::max(a.min, b.min), max = glm::min(a.Max(), b.Max());
    return {min, glm::max(max - min, Vec2(0))};
}

/// The rectangle of an object as its canvas sees it.
Area AreaWithin(const Object& object, const Object& space) {
    Vec2 min(1e9f), max(-1e9f);
    for (const Vec3& corner : object.GetRect()->WorldCorners()) {
        const Vec2 local(space.PointToLocal(corner));
        min = glm::min(min, local);
        max = glm::max(max, local);
    }
    return {min, max - min};
}

/// Four half spaces of the world whose inside a point of the area lies in.
std::shared_ptr<const std::array<Vec4, 4>> PlanesOf(const Area& area, const Object& space) {
    auto planes = std::make_shared<std::array<Vec4, 4>>();
    const Vec3 low = space.PointToWorld({area.min, 0}), high = space.PointToWorld({area.Max(), 0});
    const Vec3 right = space.Right(), up = space.Up();
    *planes = {Vec4(right, -glm::dot(right, low)), Vec4(up, -glm::dot(up, low)), Vec4(-right, glm::dot(right, high)),
               Vec4(-up, glm::dot(up, high))};
    return planes;
}

}  // namespace

void Canvases::Visit(const Object& object, Walk walk) {
    if (!object.IsActive()) return;
    const Canvas* canvas = object.Get<Canvas>();
    if (canvas) {
        if (!canvas->IsActive()) return;
        walk.catches &= canvas->catchesPointer;
        if (canvas->hasOwnOrder && walk.space) {
            walk.canvas = painted;
            Open(*canvas);
        }
        if (!walk.space) walk.space = &object;
    }
    if (const Group* group = object.Get<Group>(); group && group->IsActive()) {
        walk.tint.a *= group->alpha;
        walk.catches &= group->catchesPointer;
    }
    if (const Clip2D* clip = object.Get<Clip2D>(); clip && clip->IsActive() && object.GetRect()) {
        walk.clipArea = Overlap(walk.clipArea, AreaWithin(object, *walk.space));
        walk.clip = PlanesOf(walk.clipArea, *walk.space);
    }
    Vec2 carried(0);
    for (const auto& component : object.Components()) {
        const auto* graphic = dynamic_cast<const Graphic*>(component.get());
        if (!graphic || !graphic->IsActive()) continue;
        if (walk.tint.a > 0) {
            paint[walk.canvas].quads.clip = walk.clip;
            graphic->Paint(paint[walk.canvas].quads, walk.tint);
        }
        if (walk.catches && graphic->catchesPointer) shown.push_back({graphic, walk.canvas, walk.clip});
        carried += graphic->Carries();
    }
    const size_t own = paint[walk.canvas].quads.size();
    for (const Object* child : object.Children()) Visit(*child, walk);
    if (carried != Vec2(0)) paint[walk.canvas].quads.Shift(own, object.PointToWorld({carried, 0}) - object.Position());
}

const std::vector<CanvasPaint>& Canvases::Paint() {
    FitAll();
    painted = 0;
    shown.clear();
    world.ForEach<Canvas>([&](Canvas& canvas) {
        if (!canvas.IsActive() || canvas.IsNested()) return;
        Walk walk;
        walk.canvas = painted;
        Open(canvas);
        Visit(canvas.GetObject(), walk);
    });
    paint.resize(painted);
    drawOrder.resize(painted);
    for (size_t i = 0; i < painted; ++i) drawOrder[i] = i;
    // What belongs to the screen lies over what belongs to a camera, and that over what stands in the world.
    const auto rank = [&](size_t i) {
        const CanvasPaint& p = paint[i];
        return std::tuple(!p.isInWorld, !p.camera, p.camera ? p.camera->order : 0, p.sortingOrder);
    };
    std::ranges::stable_sort(drawOrder, {}, rank);
    return paint;
}

// ---- What is touched ----

Graphic* Canvases::Pick(Vec2 screenPoint) {
    Paint();
    const Graphic* top = nullptr;
    size_t topPlace = 0;
    for (const Shown& candidate : shown) {
        const size_t place = size_t(std::ranges::find(drawOrder, candidate.canvas) - drawOrder.begin());
        if (top && place < topPlace) continue;
        const Object& object = candidate.graphic->GetObject();
        if (!object.GetRect() || !RectContains(object, screenPoint)) continue;
        const Vec2 local = ScreenToRect(object, screenPoint);
        if (candidate.clip) {
            const Vec4 world(object.PointToWorld({local, 0}), 1);
            if (std::ranges::any_of(*candidate.clip, [&](const Vec4& plane) { return glm::dot(plane, world) < 0; })) continue;
        }
        if (!candidate.graphic->IsHit(local)) continue;
        top = candidate.graphic;
        topPlace = place;
    }
    return const_cast<Graphic*>(top);
}

namespace {
const Camera* EyeOf(const Object& object) {
    const Canvas* canvas = object.GetInParents<Canvas>();
    if (!canvas) return nullptr;
    const Canvas& root = canvas->Root();
    return root.place == CanvasPlace::World ? Camera::Main(object.GetWorld()) : CameraOf(root);
}
}  // namespace

Vec2 ScreenToRect(const Object& object, Vec2 screenPoint) {
    const Camera* eye = EyeOf(object);
    if (!eye) return Vec2(object.PointToLocal({screenPoint, object.Position().z}));
    const Ray ray = eye->ScreenToRay(screenPoint);
    const Vec3 normal = object.Forward();
    const float towards = glm::dot(ray.direction, normal);
    if (std::abs(towards) < 1e-6f) return Vec2(1e9f);  // seen from the edge
    return Vec2(object.PointToLocal(ray.At(glm::dot(object.Position() - ray.origin, normal) / towards)));
}

Vec2 RectToScreen(const Object& object, Vec2 localPoint) {
    const Vec3 world = object.PointToWorld({localPoint, 0});
    const Camera* eye = EyeOf(object);
    return eye ? Vec2(eye->WorldToScreen(world)) : Vec2(world);
}

bool RectContains(const Object& object, Vec2 screenPoint) {
    return object.GetRect() && object.GetRect()->Local().Contains(ScreenToRect(object, screenPoint));
}

}  // namespace Corvane::Engine
