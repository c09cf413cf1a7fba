#pragma once

#include <vector>

#include "engine/base/Touch.h"
#include "engine/ui/Graphic.h"

namespace Corvane::Engine {

/// The state of a touch, passed to the handlers below.
struct PointerEvent {
    int finger = 0;
    Vec2 position{0}, pressPosition{0}, delta{0};  ///< in pixels
    Ref<Object> pressTarget;                       ///< the object that receives the press
    Ref<Object> dragTarget;                        ///< the object that receives the drag
    bool isDragging = false;
    /// The touch ends without an action, because the system cancelled it or another object is being dragged.
    bool isCancelled = false;
};

/// Implemented by components that react to presses. An event goes to the nearest handler on or above the topmost
/// graphic under the finger.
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
    /// Called when a finger touches down that may start a drag.
    virtual void OnDragPossible(const PointerEvent&) {}
    virtual void OnBeginDrag(const PointerEvent&) {}
    virtual void OnDrag(const PointerEvent&) = 0;
    virtual void OnEndDrag(const PointerEvent&) {}
};
/// Notified when its object loses the focus. A press anywhere else takes the focus away before it is delivered.
class FocusHandler {
public:
    virtual ~FocusHandler() = default;
    virtual void OnFocusLost() = 0;
};

/// Turns touches into presses, clicks and drags. When a finger is lifted, the pointer up event comes first, then the
/// click, then the end of the drag. A drag cancels the press and the click of other objects, but the dragged object
/// still gets its own click. The second tap of a double tap is ignored if the first tap has opened something else in
/// the same place.
class PointerInput {
public:
    explicit PointerInput(World& world);

    /// Sets this frame's touches, from the device or a test. They are delivered in the pointer phase. Without a call,
    /// all fingers stay where they are. Fingers missing from `next` are cancelled.
    void SetTouches(const std::vector<Touch>& next);
    const std::vector<Touch>& Touches() const { return touches; }

    /// True if this finger touched down on any graphic that catches pointers. Valid from the frame of its press on,
    /// even before events are delivered.
    bool BeganOverControl(int finger) const;
    /// Gives the focus to an object, for example to a text field while it is being edited.
    void SetFocus(Object* object);
    Object* FocusedObject() const { return focusedObject; }

    /// How far a finger has to move to start a drag, in pixels on a screen with a height of 1080. On a phone, this is
    /// just over a millimetre, about as far as a thumb rolls during a tap.
    float dragThreshold = 20;

private:
    struct FingerState {
        PointerEvent event;
        Ref<Object> clickTarget;  // the object that receives the click, if there is one
        Ref<Object> hoverTarget;
    };
    Object* FindTarget(Vec2 point) const;
    FingerState* Find(int id);
    void DeliverEvents();
    void Press(const Touch& touch);
    void Hover(FingerState& finger, Object* object);
    void Move(FingerState& finger, Vec2 position);
    void BeginDrag(FingerState& finger);
    void Release(const FingerState& released, bool isCancelled);
    bool IsMeantForLastClick(Vec2 position) const;
    void EndFrame();

    World& world;
    std::vector<Touch> touches;
    std::vector<int> beganOverControl;
    std::vector<FingerState> fingers;
    std::vector<FingerState> frozenFingers;  // fingers that were down when the world was frozen
    Ref<Object> focusedObject;
    struct {
        Ref<Object> object;
        Vec2 position{0};
        double time = -1;  // real time in seconds; -1 before the first click
    } lastClick;
};

}  // namespace Corvane::Engine
