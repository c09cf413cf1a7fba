#include "game/debug/thumbs/SimulatedTouches.h"

#include "engine/device/Input.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Widgets.h"
#include "game/control/touch/JoystickEventHandler.h"
#include "game/debug/thumbs/Sight.h"
#include "game/debug/thumbs/SlowPhone.h"
#include "game/foundation/saves/StoredSettings.h"

namespace Corvane::KeldarFootball {

namespace {

/// A simulated finger. If it is destroyed while touching the screen, the touch ends with the phase `end`.
class Finger {
public:
    explicit Finger(TouchPhase end) : end(end) {}
    ~Finger() {
        if (isDown) Tell(end);
    }
    Finger(const Finger&) = delete;
    Finger& operator=(const Finger&) = delete;

    void Touch(Vec2 point) {
        at = point;
        Tell(std::exchange(isDown, true) ? TouchPhase::Moved : TouchPhase::Began);
    }
    void Lift() {
        isDown = false;
        Tell(TouchPhase::Ended);
    }

private:
    static constexpr int kFirst = 100;  // real touches have lower ids
    static inline int made = 0;
    void Tell(TouchPhase phase) const { World::Get().Use<SlowPhone>().QueueTouch({number, phase, at, Vec2(0)}); }

    TouchPhase end;
    int number = kFirst + made++;  // unique, because another finger may be holding the stick
    Vec2 at{0};
    bool isDown = false;
};

Vec2 Turned(Vec2 way, float degrees) {
    const float c = std::cos(Radians(degrees)), s = std::sin(Radians(degrees));
    return {way.x * c - way.y * s, way.x * s + way.y * c};
}

bool Fits(const Object& object, std::string_view path) {
    const size_t slash = path.rfind('/');
    if (object.Name() != path.substr(slash + 1)) return false;
    const Object* above = object.Parent();
    while (slash != path.npos && above && !Fits(*above, path.substr(0, slash))) above = above->Parent();
    return slash == path.npos || above;
}

// ---- Hit tests ----

/// The object or its closest ancestor with an active handler of one of these types.
template <class... Handlers>
const Object* TakerOf(const Object& object) {
    for (const Object* at = &object; at; at = at->Parent()) {
        for (const auto& part : at->Components()) {
            if (part->IsActive() && (dynamic_cast<const Handlers*>(part.get()) || ...)) return at;
        }
    }
    return nullptr;
}

const Object* Topmost(World& world, Vec2 point) {
    const Graphic* graphic = world.Use<Canvases>().Pick(point);
    return graphic && world.IsAwake(graphic->GetObject()) ? &graphic->GetObject() : nullptr;
}

/// A point in the area that meets the condition, preferably close to the centre.
template <class Condition>
std::optional<Vec2> FreePoint(const Area& area, Condition&& isFree) {
    if (area.size.x < 1 || area.size.y < 1) return {};
    if (isFree(area.Center())) return area.Center();
    for (const float reach : {0.25f, 0.45f}) {
        for (const Vec2 way :
             {Vec2(-1, 0), Vec2(1, 0), Vec2(0, -1), Vec2(0, 1), Vec2(-1, -1), Vec2(-1, 1), Vec2(1, -1), Vec2(1, 1)}) {
            const Vec2 point = area.Center() + way * reach * area.size;
            if (isFree(point)) return point;
        }
    }
    return {};
}

std::optional<Vec2> FreePointOf(const Object& thing) {
    const Object* taker = TakerOf<PressHandler, ClickHandler>(thing);
    const Control* control = taker ? taker->Get<Control>() : nullptr;
    if (control && !control->IsInteractable()) return {};
    return FreePoint(VisiblePart(thing), [&](Vec2 point) {
        const Object* top = Topmost(thing.GetWorld(), point);
        return top && (taker ? TakerOf<PressHandler, ClickHandler>(*top) == taker : top->IsWithin(thing));
    });
}

/// True if the pitch receives taps at this point. With swipe controls, the stick's touch area lets taps through, except
/// at its base.
bool IsFreeGrass(World& world, Vec2 point) {
    const Object* top = Topmost(world, point);
    const auto* stick = top ? top->GetInParents<JoystickEventHandler>() : nullptr;
    return !top || (stick && StoredSettings::Swipe() && !stick->IsInStickZone(point));
}

}  // namespace

// ---- Queries ----

const Object* SimulatedTouches::Find(std::string_view path) const {
    const Object* found = nullptr;
    std::pair<int, int> highest;
    const auto search = [&](const auto& self, const Object& object) -> void {
        if (!object.IsActive()) return;
        if (Fits(object, path) && IsShown(object)) {
            const Canvas& canvas = *object.GetInParents<Canvas>();
            const std::pair height(-int(canvas.Root().place), canvas.EffectiveOrder());
            if (!found || height >= highest) found = &object, highest = height;
        }
        for (const Object* child : object.Children()) self(self, *child);
    };
    owner.GetWorld().ForEach<Canvas>([&](const Canvas& canvas) {
        if (canvas.IsActive() && !canvas.IsNested()) search(search, canvas.GetObject());
    });
    return found;
}

const Object* SimulatedTouches::ThingAt(const Place& place) const {
    if (const auto* path = std::get_if<std::string_view>(&place.what)) return Find(*path);
    const auto* thing = std::get_if<Place::Thing>(&place.what);
    return thing ? thing->object.Get() : nullptr;
}

namespace {

float PixelsPerUnit(const Screen& screen) {  // same scale as the canvases
    return std::min(screen.size.x / 1920, screen.size.y / 1080);
}

}  // namespace

std::optional<Vec2> SimulatedTouches::OnScreen(const Place& place) const {
    const Screen& screen = owner.GetWorld().Use<Screen>();
    if (const auto* point = std::get_if<Vec2>(&place.what)) return screen.size * 0.5f + *point * PixelsPerUnit(screen);
    if (const auto* point = std::get_if<Vec3>(&place.what)) {
        const Camera* eye = Camera::Main(owner.GetWorld());
        const Vec3 seen = eye ? eye->WorldToScreen(*point) : Vec3(-1);
        return seen.z > 0 ? std::optional(Vec2(seen)) : std::nullopt;
    }
    const Object* thing = ThingAt(place);
    if (!thing || !thing->GetRect()) return {};
    const auto* held = std::get_if<Place::Thing>(&place.what);
    return held && held->at ? RectToScreen(*thing, *held->at) : VisiblePart(*thing).Center();
}

std::optional<SimulatedTouches::Place> SimulatedTouches::TouchPointOf(const Place& place) const {
    if (std::holds_alternative<Vec2>(place.what)) return place;
    if (std::holds_alternative<Vec3>(place.what)) {
        World& world = owner.GetWorld();
        const auto point = OnScreen(place);
        const bool isSeen = point && world.Use<Screen>().Safe().Contains(*point);
        return isSeen && IsFreeGrass(world, *point) ? std::optional(place) : std::nullopt;
    }
    const Object* thing = ThingAt(place);
    const auto point = thing ? FreePointOf(*thing) : std::nullopt;
    if (!point) return {};
    Place held(thing);
    held.what = Place::Thing{thing, ScreenToRect(*thing, *point)};
    return held;
}

// ---- Touches ----

Routine SimulatedTouches::Await(Place place, float patience) {
    const Clock& clock = owner.GetWorld().clock;
    const double end = clock.RealTime() + patience;
    while (!(worked = CanTouch(place)) && clock.RealTime() < end) co_await NextFrame();
}

/// The finger follows a moving target, except with isFingerStationary.
Routine SimulatedTouches::Touch(Place from, std::optional<Place> to, float seconds, float patience,
                                std::function<bool()> ends) {
    co_await Await(from, patience);
    if (!worked) co_return;
    if (IsClumsy()) co_await RealSeconds(skill.delay + RandomError(skill.delaySpread));
    const std::optional<Place> held = TouchPointOf(from);
    worked = bool(held);
    if (!worked) co_return;
    from = PinToScreen(to ? *held : Beside(*held));
    if (to) to = PinToScreen(*to);
    const int frames = std::max(2, int(std::lround((seconds + RandomError(skill.hold)) / Clock::kFrame)));
    const float aside = RandomError(skill.swipe);
    Vec2 start = *OnScreen(from), end = start;
    const SlowPhone& phone = owner.GetWorld().Use<SlowPhone>();
    Finger finger(TouchPhase::Cancelled);
    for (int frame = 0;;) {
        start = OnScreen(from).value_or(start);
        end = OnScreen(to.value_or(from)).value_or(end);
        if (to) end = start + Turned(end - start, aside);
        finger.Touch(glm::mix(start, end, float(frame) / float(frames)));
        if (frame == frames || (ends && ends())) break;
        co_await NextFrame();
        frame = std::min(frame + phone.FingerFramesPerGameFrame(), frames);
    }
    finger.Lift();
    co_await NextFrame();
    worked = true;
}

namespace {

/// Limits a movement to the axes on which the list scrolls.
Vec2 Scrolled(const ScrollView& list, Vec2 way) { return way * Vec2(list.horizontal, list.vertical); }

/// The movement that makes an object fully visible, or centres it if it is too large.
Vec2 WayIntoView(const ScrollView& list, const Area& view, const Area& thing) {
    Vec2 way(0);
    for (const int axis : {0, 1}) {
        const float low = view.min[axis] - thing.min[axis], high = view.Max()[axis] - thing.Max()[axis];
        way[axis] = thing.size[axis] > view.size[axis] ? (low + high) / 2 : low > 0 ? low : std::min(high, 0.0f);
    }
    return Scrolled(list, way);
}

}  // namespace

Routine SimulatedTouches::Reveal(Place place, float patience) {
    constexpr int kDrag = 12, kRest = 20;  // in frames; resting before the release prevents the list from scrolling on
    // A drag shorter than kTap pixels would be a tap.
    constexpr float kStep = 0.7f, kNear = 1, kTap = 20;
    const Clock& clock = owner.GetWorld().clock;
    const double end = clock.RealTime() + patience;
    std::optional<Vec2> before;  // position of the object at the start of the last drag
    while (clock.RealTime() < end) {
        const Object* thing = ThingAt(place);
        const ScrollView* list = thing && thing->GetRect() ? thing->GetInParents<ScrollView>() : nullptr;
        const Area view = list ? VisiblePart(list->GetObject()) : Area{};
        const Area box = list ? BoxOf(*thing) : Area{};
        const auto isFree = [&](Vec2 point) {
            const Object* top = Topmost(list->GetWorld(), point);
            return top && TakerOf<DragHandler>(*top) == &list->GetObject();
        };
        Vec2 way = list ? WayIntoView(*list, view, box) : Vec2(0);
        if (list && glm::length(way) < kNear && !CanTouch(place)) {  // it is covered by an open panel
            if (const auto free = FreePoint(view, isFree)) way = Scrolled(*list, *free - box.Center());
        }
        const bool isAtEnd = before && glm::distance(*before, box.min) < kNear;
        if (thing && (isAtEnd || glm::length(way) < kNear)) break;
        const Vec2 step = glm::clamp(way, view.size * -kStep, view.size * kStep);
        const auto start = FreePoint(Intersection(view, {view.min - step, view.size}), isFree);
        before.reset();
        if (start) {
            before = box.min;
            Finger finger(TouchPhase::Cancelled);
            for (int frame = 0; frame <= kDrag + kRest; ++frame) {
                finger.Touch(*start + step * std::min(float(frame) / kDrag, 1.0f));
                co_await NextFrame();
            }
            if (glm::length(step) >= kTap) finger.Lift();
        }
        co_await NextFrame();
    }
    worked = CanTouch(place);
}

// ---- Errors ----

float SimulatedTouches::RandomError(float average) const {
    return average > 0 ? owner.GetWorld().random.Range(-2 * average, 2 * average) : 0;
}

SimulatedTouches::Place SimulatedTouches::Beside(const Place& place) const {
    const auto* point = std::get_if<Vec3>(&place.what);
    if (!point || skill.tap <= 0) return place;
    return *point + FromYaw(owner.GetWorld().random.Range(0.0f, 360.0f)) * std::abs(RandomError(skill.tap));
}

SimulatedTouches::Place SimulatedTouches::PinToScreen(const Place& place) const {
    const auto seen =
        skill.isFingerStationary && std::holds_alternative<Vec3>(place.what) ? OnScreen(place) : std::nullopt;
    if (!seen) return place;
    const Screen& screen = owner.GetWorld().Use<Screen>();
    return (*seen - screen.size * 0.5f) / PixelsPerUnit(screen);
}

bool SimulatedTouches::CanSee(Vec3 point) const {
    const auto seen = OnScreen(point);
    return seen && owner.GetWorld().Use<Screen>().Safe().Contains(*seen);
}

// ---- Stick ----

void SimulatedTouches::PushStick(Vec2 way) {
    pushes.push_back({owner.GetWorld().clock.RealTime() + skill.stickDelay, way});
    if (!pushing) pushing = owner.StartRoutine(HoldStick());
}

void SimulatedTouches::ReleaseStick() {
    owner.StopRoutine(pushing);
    pushes.clear();
}

Vec2 SimulatedTouches::StickDirection() {
    const double now = owner.GetWorld().clock.RealTime();
    while (pushes.size() > 1 && pushes[1].time <= now) pushes.pop_front();
    if (skill.stickAim > 0 && now - stickErrorSince > Skill::kHabit) {
        stickError = RandomError(skill.stickAim);
        stickErrorSince = now;
    }
    return pushes.empty() || pushes[0].time > now ? Vec2(0) : Turned(pushes[0].way, stickError);
}

namespace {

/// The centre of the stick's base, in local coordinates.
Vec2 MiddleOf(const JoystickEventHandler& stick) {
    return Vec2(stick.GetObject().PointToLocal(stick.BubbleAnchorPosition()));
}

/// The distance of a full push, in layout units.
float RangeOf(const JoystickEventHandler& stick) {
    float range = 0;
    const auto field = stick.GetType().info->FindField(stick.Described(), "range");
    field.member->GetFloats(field.object, &range);
    return range;
}

bool TakesThumb(const JoystickEventHandler& stick) {
    const Object& object = stick.GetObject();
    const Object* top = Topmost(stick.GetWorld(), RectToScreen(object, MiddleOf(stick)));
    return top && TakerOf<PressHandler>(*top) == &object;
}

}  // namespace

Routine SimulatedTouches::HoldStick() {
    constexpr float kPause = 0.2f;
    const SlowPhone& phone = owner.GetWorld().Use<SlowPhone>();
    for (;;) {
        const Ref<const JoystickEventHandler> stick(owner.GetWorld().FindFirst<JoystickEventHandler>());
        if (stick && TakesThumb(*stick)) {
            const Vec2 middle = MiddleOf(*stick);
            Finger thumb(TouchPhase::Ended);
            thumb.Touch(RectToScreen(stick->GetObject(), middle));
            co_await Until([&phone] { return phone.HasForwardedAll(); });
            while (stick && stick->IsJoystickEvent()) {
                thumb.Touch(RectToScreen(stick->GetObject(), middle + StickDirection() * RangeOf(*stick)));
                co_await NextFrame();
            }
        }
        co_await RealSeconds(kPause);
    }
}

void SimulatedTouches::PressBack() { owner.GetWorld().Use<Input>().Feed({.back = true}); }

void SimulatedTouches::Write(std::string text) { owner.GetWorld().Use<Input>().Feed({.typed = std::move(text)}); }

}  // namespace Corvane::KeldarFootball
