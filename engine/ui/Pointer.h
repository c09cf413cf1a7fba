#pragma once

#include <vector>

#include "engine/base/Touch.h"
#include "engine/ui/Graphic.h"

namespace Corvane::Engine {

/// The state of a touch, passed to the handlers below.
struct PointerEvent {
    int fingerId = 0;
    Vec2 position{0}, pressPosition{0}, delta{0};  ///< in pixels
    Ref<Object> pressTarget;                       ///< the object that receives the press
    Ref<Object> dragTarget;                        ///< the object that receives the drag
    bool isDragging = false;
    /// True if the touch was cancelled by the system, or because another object is being dragged. A cancelled touch
    /// must not trigger an action.
    bool isCancelled = false;
};

/// Interface for components that react to presses. Events are sent to the topmost graphic under the finger, or to its
/// nearest ancestor with a handler.
class PressHandler {
public:
    virtual ~PressHandler() = default;
    virtual void OnPointerDown(const PointerEvent&) = 0;
    virtual void OnPointerUp(const PointerEvent&) = 0;
};
class ClickHandler {
public:
    virtual ~ClickHandler() = default;
    virtual void OnPointerClick(const PointerEvent&) = 0;
};
class HoverHandler {
public:
    virtual ~HoverHandler() = default;
    virtual void OnPointerEnter(const PointerEvent&) = 0;
    virtual void OnPointerExit(const PointerEvent&) = 0;
};
class DragHandler {
public:
    virtual ~DragHandler() = default;
    /// Called when a finger touches down on the object, before it is known whether a drag will follow.
    virtual void OnDragPossible(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};
/// Interface for components that are notified when their object loses the input focus, for example because the player
/// presses something else.
class FocusHandler {
public:
    virtual ~FocusHandler() = default;
    virtual void OnFocusLost() = 0;
};

/// Converts touches to pointer events: presses, clicks and drags. When a finger is lifted, OnPointerUp is called first,
/// then OnPointerClick, then OnEndDrag. A drag cancels presses and clicks on other objects.
class PointerInput {
public:
    explicit PointerInput(World& world);

    /// Sets the touches of this frame, from the device or a test. Their events are delivered in Phase::Pointer. Fingers
    /// that are missing from `newTouches` are cancelled. If this function isn't called in a frame, all fingers stay
    /// where they are.
    void SetTouches(const std::vector<Touch>& newTouches);
    const std::vector<Touch>& Touches() const { return touches; }

    /// Whether a finger touched down on a UI element that receives pointer events, rather than on the pitch. Valid from
    /// the frame in which it touches down.
    bool DidTouchBeginOverUi(int fingerId) const;
    /// Gives the input focus to an object, such as a text field that is being edited. nullptr clears the focus.
    void SetFocus(Object* object);
    Object* FocusedObject() const { return focusedObject; }

    /// How far a finger has to move to start a drag, in pixels at a screen height of 1080. On a phone, this is just
    /// over a millimetre, about as far as a thumb rolls during a tap.
    float dragThreshold = 20;

private:
    struct FingerState {
        PointerEvent event;
        Ref<Object> clickTarget;  // the object that receives the click, if there is one
        Ref<Object> hoverTarget;
    };
    Object* FindTarget(Vec2 point) const;
    FingerState* FindFinger(int fingerId);
    void DeliverEvents();
    void Press(const Touch& touch);
    void UpdateHover(FingerState& finger, Object* object);
    void Move(FingerState& finger, Vec2 position);
    void BeginDrag(FingerState& finger);
    void Release(const FingerState& releasedFinger, bool isCancelled);
    bool IsAccidentalDoubleTap(Vec2 position) const;
    void EndFrame();

    World& world;
    std::vector<Touch> touches;
    std::vector<int> fingerIdsOverUi;
    std::vector<FingerState> fingers;
    std::vector<FingerState> fingersDownAtFreeze;
    Ref<Object> focusedObject;
    struct {
        Ref<Object> object;
        Vec2 position{0};
        double time = -1;  // real time in seconds; -1 before the first click
    } lastClick;
};

}  // namespace Corvane::Engine
