#include "engine/ui/Pointer.h"

#include "engine/scene/Camera.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {

/// Calls `event` on all active components of the object that implement Handler. Handlers may destroy the object.
template <class Handler, class... Arguments>
void Notify(Object* object, void (Handler::*event)(Arguments...), std::type_identity_t<Arguments>... arguments) {
    if (!object) return;
    const Ref<Object> alive(object);
    for (size_t i = 0; alive && i < object->Components().size(); ++i) {
        Component& component = *object->Components()[i];
        auto* handler = component.IsActive() ? component.As<Handler>() : nullptr;
        if (handler) (handler->*event)(arguments...);
    }
}

/// The object or its nearest ancestor that has an active component of type Handler, or nullptr.
template <class Handler>
Object* HandlerOf(Object* object) {
    for (; object; object = object->Parent()) {
        for (const auto& component : object->Components()) {
            if (component->IsActive() && component->As<Handler>()) return object;
        }
    }
    return nullptr;
}

/// Whether `dragged` is a list that is still scrolling fast after a drag. A press then only stops the list, because the
/// player can't aim at its items.
bool IsGliding(const Object* dragged) {
    constexpr float kFast = 500;  // in layout units per second
    const ScrollView* list = dragged ? dragged->Get<ScrollView>() : nullptr;
    return list && !list->IsDragging() && glm::length(list->Velocity()) > kFast;
}

/// Converts a length in pixels at a screen height of 1080 to pixels on the current screen.
float ToScreenPixels(World& world, float length) { return length * world.GetService<Screen>().size.y / 1080; }

/// Whether a finger has moved away from where it touched down. `threshold` is the minimum distance, in pixels at a
/// screen height of 1080.
bool HasLeftPress(World& world, const PointerEvent& event, float threshold) {
    return glm::distance(event.position, event.pressPosition) >= ToScreenPixels(world, threshold);
}

/// The topmost object that receives pointer events at a point, or nullptr.
Object* ObjectAt(World& world, Vec2 point) {
    const Graphic* graphic = world.GetService<CanvasSystem>().HitTest(point);
    return graphic && world.ShouldUpdate(graphic->GetObject()) ? &graphic->GetObject() : nullptr;
}

/// True for objects that are too large for a thumb to miss, such as a map, a footballer or the area behind a dialog.
bool IsLarge(const Object& object) {
    constexpr float kLarge = 250;  // in pixels on a screen with a height of 1080
    if (!object.GetLayoutRect()) return false;
    const Rect area = object.GetLayoutRect()->LocalRect();
    const Vec2 size = glm::abs(LocalToScreen(object, area.Max()) - LocalToScreen(object, area.min));
    return std::min(size.x, size.y) >= ToScreenPixels(object.GetWorld(), kLarge);
}

/// The button that the player has probably aimed at but just missed by touching `point`, or nullptr.
Object* NearbyButton(World& world, Vec2 point) {
    constexpr float kReach = 50;      // in pixels on a screen with a height of 1080
    constexpr float kInwards = 0.3f;  // fraction of the way to the button's centre, to get past its rounded corners
    Object* nearestButton = nullptr;
    float shortestDistance = ToScreenPixels(world, kReach);
    for (const Graphic* graphic : world.GetService<CanvasSystem>().VisibleGraphics()) {
        Object& object = graphic->GetObject();
        Object* const button = graphic->receivesPointerEvents ? HandlerOf<ClickHandler>(&object) : nullptr;
        if (!button || !object.GetLayoutRect() || IsLarge(*button)) continue;
        const Rect visible = VisibleScreenBounds(object);
        const Vec2 closestPoint = glm::clamp(point, visible.min, visible.Max());
        const float distance = glm::distance(closestPoint, point);
        if (distance >= shortestDistance) continue;
        const Vec2 inside = glm::mix(closestPoint, visible.Center(), kInwards);
        if (HandlerOf<ClickHandler>(ObjectAt(world, inside)) == button)
            shortestDistance = distance, nearestButton = button;
    }
    return nearestButton;
}

}  // namespace

PointerInput::PointerInput(World& world) : world(world) {
    world.AddCallback(Phase::Pointer, [this] { DeliverEvents(); });
    world.AddCallback(Phase::Draw, [this] { EndFrame(); });
    world.frozenChanged.Subscribe(this, [this](bool isFrozen) {
        if (isFrozen) return void(fingersDownAtFreeze = std::exchange(fingers, {}));
        // Restore the fingers that were down before the freeze. If one has been lifted since, its handlers will be
        // notified now.
        fingers.insert(fingers.end(), fingersDownAtFreeze.begin(), fingersDownAtFreeze.end());
        fingersDownAtFreeze.clear();
    });
}

/// The object that the player is aiming at, or nullptr for an empty area, such as the grass. If there is only a
/// background at `point`, this can be a nearby button, because thumbs often miss.
Object* PointerInput::FindTarget(Vec2 point) const {
    Object* const hit = ObjectAt(world, point);
    const Object* const clickable = hit ? HandlerOf<ClickHandler>(hit) : nullptr;
    const bool isDirectHit = clickable ? !IsLarge(*clickable) : !hit || HandlerOf<PressHandler>(hit);
    Object* const nearbyButton = isDirectHit ? nullptr : NearbyButton(world, point);
    return nearbyButton ? nearbyButton : hit;
}

void PointerInput::SetTouches(const std::vector<Touch>& newTouches) {
    touches = newTouches;
    for (const Touch& touch : touches) {
        if (touch.phase != TouchPhase::Began) continue;
        std::erase(fingerIdsOverUi, touch.fingerId);
        if (FindTarget(touch.position)) fingerIdsOverUi.push_back(touch.fingerId);
    }
}

void PointerInput::EndFrame() {
    std::erase_if(touches, [](const Touch& touch) { return touch.HasEnded(); });
    for (Touch& touch : touches) touch.phase = TouchPhase::Still, touch.delta = Vec2(0);
    std::erase_if(fingerIdsOverUi, [this](int id) { return !std::ranges::count(touches, id, &Touch::fingerId); });
}

bool PointerInput::DidTouchBeginOverUi(int fingerId) const { return std::ranges::count(fingerIdsOverUi, fingerId) > 0; }

void PointerInput::SetFocus(Object* object) {
    if (focusedObject == object) return;
    const Ref<Object> old = std::exchange(focusedObject, object);
    Notify(old.Get(), &FocusHandler::OnFocusLost);
}

PointerInput::FingerState* PointerInput::FindFinger(int fingerId) {
    const auto found =
        std::ranges::find(fingers, fingerId, [](const FingerState& finger) { return finger.event.fingerId; });
    return found == fingers.end() ? nullptr : &*found;
}

void PointerInput::DeliverEvents() {
    for (size_t i = fingers.size(); i-- > 0;) {
        const int id = fingers[i].event.fingerId;
        const bool isReused = FindFinger(id) != &fingers[i];  // lifted and pressed again while the world was frozen
        if (isReused || !std::ranges::count(touches, id, &Touch::fingerId)) Release(fingers[i], true);
    }
    for (size_t i = 0; i < touches.size(); ++i) {
        const Touch touch = touches[i];
        FingerState* finger = FindFinger(touch.fingerId);
        const bool isNew = touch.phase == TouchPhase::Began;
        if (finger &&
            // If a finger touches down twice, the end of its first touch was never reported, so cancel that touch.
            (isNew || touch.phase == TouchPhase::Cancelled)) {
            Release(*finger, true);
        } else if (finger) {
            Move(*finger, touch.position);
            if (touch.HasEnded()) Release(*finger, false);
        }
        if (isNew) Press(touch);
    }
}

void PointerInput::Press(const Touch& touch) {
    Object* target = FindTarget(touch.position);
    if (focusedObject && !(target && target->IsInSubtreeOf(*focusedObject))) {
        SetFocus(nullptr);
        target = FindTarget(touch.position);  // the field that lost the focus may have changed the screen
    }
    FingerState& finger = fingers.emplace_back();
    PointerEvent& event = finger.event;
    event.fingerId = touch.fingerId;
    event.position = event.pressPosition = touch.position;
    event.pressTarget = HandlerOf<PressHandler>(target);
    event.dragTarget = HandlerOf<DragHandler>(ObjectAt(world, touch.position));
    finger.clickTarget = HandlerOf<ClickHandler>(target);
    if (IsGliding(event.dragTarget) || IsAccidentalDoubleTap(event.position))
        event.pressTarget = finger.clickTarget = nullptr;

    UpdateHover(finger, target);
    Notify(event.dragTarget, &DragHandler::OnDragPossible, event);
    Notify(event.pressTarget, &PressHandler::OnPointerDown, event);
}

/// Whether a press is the second tap of a double tap, but the target of the first tap is gone or covered. Such a press
/// is ignored, so that it doesn't activate something that has just appeared.
bool PointerInput::IsAccidentalDoubleTap(Vec2 position) const {
    constexpr double kSeconds = 0.3;
    constexpr float kReach = 80;  // in pixels on a screen with a height of 1080
    const double elapsed = world.clock.RealTime() - lastClick.time;
    const bool isNearby = glm::distance(position, lastClick.position) <= ToScreenPixels(world, kReach);
    if (lastClick.time < 0 || elapsed > kSeconds || !isNearby) return false;
    return !lastClick.object || HandlerOf<ClickHandler>(FindTarget(lastClick.position)) != lastClick.object;
}

void PointerInput::UpdateHover(FingerState& finger, Object* object) {
    Object* handler = HandlerOf<HoverHandler>(object);
    if (finger.hoverTarget == handler) return;
    const Ref<Object> previous = std::exchange(finger.hoverTarget, handler);
    Notify(previous, &HoverHandler::OnPointerExit, finger.event);
    Notify(handler, &HoverHandler::OnPointerEnter, finger.event);
}

void PointerInput::Move(FingerState& finger, Vec2 position) {
    PointerEvent& event = finger.event;
    event.delta = position - event.position;
    event.position = position;
    UpdateHover(finger, event.isDragging ? ObjectAt(world, position) : FindTarget(position));
    if (event.dragTarget && !event.isDragging && HasLeftPress(world, event, dragThreshold)) BeginDrag(finger);
    if (event.isDragging && event.delta != Vec2(0)) Notify(event.dragTarget, &DragHandler::OnDrag, event);
}

void PointerInput::BeginDrag(FingerState& finger) {
    PointerEvent& event = finger.event;
    event.isDragging = true;
    if (finger.clickTarget != event.dragTarget) finger.clickTarget = nullptr;
    if (event.pressTarget != event.dragTarget) {
        PointerEvent up = event;
        up.isCancelled = true;
        event.pressTarget = nullptr;
        Notify(up.pressTarget, &PressHandler::OnPointerUp, up);
    }
    Notify(event.dragTarget, &DragHandler::OnBeginDrag, event);
}

void PointerInput::Release(const FingerState& releasedFinger, bool isCancelled) {
    const FingerState finger = releasedFinger;
    fingers.erase(fingers.begin() + (&releasedFinger - fingers.data()));
    PointerEvent event = finger.event;
    event.isCancelled = isCancelled;
    // Use the position where a tap began, because the thumb may have rolled off the edge of the button.
    const Vec2 tapPosition = HasLeftPress(world, event, dragThreshold) ? event.position : event.pressPosition;
    const bool isClick =
        !isCancelled && finger.clickTarget && finger.clickTarget == HandlerOf<ClickHandler>(FindTarget(tapPosition));
    Notify(event.pressTarget, &PressHandler::OnPointerUp, event);
    if (isClick) lastClick = {finger.clickTarget, event.position, world.clock.RealTime()};
    if (isClick) Notify(finger.clickTarget, &ClickHandler::OnPointerClick, event);
    if (event.isDragging) Notify(event.dragTarget, &DragHandler::OnEndDrag, event);
    Notify(finger.hoverTarget, &HoverHandler::OnPointerExit, event);
}

}  // namespace Corvane::Engine
