#include "engine/ui/Pointer.h"

#include "engine/scene/Camera.h"

namespace Corvane::Engine {

namespace {

/// Calls every active handler of a kind on an object. It may destroy the object.
template <class Handler, class... Arguments>
void Tell(Object* object, void (Handler::*event)(Arguments...), std::type_identity_t<Arguments>... arguments) {
    if (!object) return;
    const Ref<Object> still(object);
    for (size_t i = 0; still && i < object->Components().size(); ++i) {
        Component& component = *object->Components()[i];
        auto* handler = component.IsActive() ? dynamic_cast<Handler*>(&component) : nullptr;
        if (handler) (handler->*event)(arguments...);
    }
}

/// The object itself or the nearest above it that handles this kind of event.
template <class Handler>
Object* HandlerOf(Object* object) {
    for (; object; object = object->Parent()) {
        for (const auto& component : object->Components()) {
            if (component->IsActive() && dynamic_cast<Handler*>(component.get())) return object;
        }
    }
    return nullptr;
}

}  // namespace

Pointers::Pointers(World& world) : world(world) {
    world.On(Phase::Pointer, [this] { Deliver(); });
}

Object* Pointers::Under(Vec2 point) const {
    const Graphic* graphic = world.Use<Canvases>().Pick(point);
    return graphic ? &graphic->GetObject() : nullptr;
}

void Pointers::Feed(std::vector<Touch> next) {
    touches = std::move(next);
    std::erase_if(beganOverControl, [&](int finger) {
        return std::ranges::none_of(touches, [&](const Touch& t) { return t.finger == finger; });
    });
    for (const Touch& touch : touches) {
        if (touch.phase != TouchPhase::Began) continue;
        std::erase(beganOverControl, touch.finger);
        if (Under(touch.position)) beganOverControl.push_back(touch.finger);
    }
}

bool Pointers::BeganOverControl(int finger) const { return std::ranges::find(beganOverControl, finger) != beganOverControl.end(); }

void Pointers::SetFocus(Object* object) {
    if (focus == object) return;
    const Ref<Object> old = std::exchange(focus, object);
    Tell(old.Get(), &FocusHandler::OnFocusLost);
}

void Pointers::Deliver() {
    for (const Touch& touch : std::vector(touches)) {
        auto finger = std::ranges::find(fingers, touch.finger, &Finger::id);
        if (touch.phase == TouchPhase::Began) {
            if (finger != fingers.end()) Release(finger->id, true);  // its end was never told
            Press(touch);
        } else if (finger != fingers.end()) {
            finger->event.delta = touch.position - finger->event.position;
            finger->event.position = touch.position;
            Move(touch.finger);
            if (touch.IsOver()) Release(touch.finger, touch.phase == TouchPhase::Cancelled);
        }
    }
    std::erase_if(touches, [](const Touch& touch) { return touch.IsOver(); });
    for (Touch& touch : touches) touch.phase = TouchPhase::Still;
}

/// Calls may bring other fingers down or up, so a finger is looked up again after each.
Pointers::Finger* Pointers::Find(int id) {
    const auto finger = std::ranges::find(fingers, id, &Finger::id);
    return finger == fingers.end() ? nullptr : &*finger;
}

void Pointers::Press(const Touch& touch) {
    Object* target = Under(touch.position);
    if (focus && !(target && target->IsWithin(*focus))) SetFocus(nullptr);
    target = Under(touch.position);  // the field that lost the focus may have changed the screen

    Finger finger{touch.finger, {}, {}};
    finger.event.finger = touch.finger;
    finger.event.position = finger.event.pressPosition = touch.position;
    Object* presser = HandlerOf<PressHandler>(target);
    Object* clicker = HandlerOf<ClickHandler>(target);
    finger.event.pressed = presser && (!clicker || presser->IsWithin(*clicker)) ? presser : clicker;
    finger.event.dragged = HandlerOf<DragHandler>(target);
    fingers.push_back(finger);

    Hover(touch.finger, target);
    if (const Finger* pressed = Find(touch.finger)) {
        const PointerEvent event = pressed->event;
        Tell(event.pressed.Get(), &PressHandler::OnPointerDown, event);
    }
}

void Pointers::Hover(int id, Object* target) {
    Object* over = HandlerOf<HoverHandler>(target);
    Finger* finger = Find(id);
    if (finger->over == over) return;
    const Ref<Object> left = std::exchange(finger->over, over);
    const PointerEvent event = finger->event;
    Tell(left.Get(), &HoverHandler::OnPointerExit, event);
    Tell(Ref<Object>(over).Get(), &HoverHandler::OnPointerEnter, event);
}

void Pointers::Move(int id) {
    Finger* finger = Find(id);
    Hover(id, Under(finger->event.position));
    if (!(finger = Find(id)) || !finger->event.dragged) return;
    if (!finger->event.isDragging) {
        const float threshold = dragThreshold * world.Use<Screen>().size.y / 1080;
        if (glm::distance(finger->event.position, finger->event.pressPosition) < threshold) return;
        finger->event.isDragging = true;
        if (finger->event.pressed && finger->event.pressed != finger->event.dragged) {  // the drag belongs to another: no click
            PointerEvent up = finger->event;
            up.isCancelled = true;
            finger->event.pressed = nullptr;
            Tell(up.pressed.Get(), &PressHandler::OnPointerUp, up);
            if (!(finger = Find(id))) return;
        }
        const PointerEvent begin = finger->event;
        Tell(begin.dragged.Get(), &DragHandler::OnBeginDrag, begin);
        if (!(finger = Find(id))) return;
    }
    const PointerEvent event = finger->event;
    if (event.delta != Vec2(0)) Tell(event.dragged.Get(), &DragHandler::OnDrag, event);
}

void Pointers::Release(int id, bool isCancelled) {
    Finger finger = *Find(id);
    std::erase_if(fingers, [&](const Finger& f) { return f.id == id; });
    finger.event.isCancelled = isCancelled;
    Object* clicker = HandlerOf<ClickHandler>(Under(finger.event.position));
    const bool isClick = !isCancelled && finger.event.pressed && clicker == HandlerOf<ClickHandler>(finger.event.pressed);
    Tell(finger.event.pressed.Get(), &PressHandler::OnPointerUp, finger.event);
    if (isClick) Tell(Ref<Object>(clicker).Get(), &ClickHandler::OnPointerClick, finger.event);
    if (finger.event.isDragging) Tell(finger.event.dragged.Get(), &DragHandler::OnEndDrag, finger.event);
    Tell(finger.over.Get(), &HoverHandler::OnPointerExit, finger.event);
}

}  // namespace Corvane::Engine
