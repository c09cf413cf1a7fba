#pragma once

#include "engine/scene/Call.h"
#include "engine/ui/Pointer.h"

namespace Corvane::Engine {

/// Base class of buttons and other controls. A disabled control ignores touches, but still blocks them from reaching
/// what is behind it.
class Control : public Component, public PressHandler, public HoverHandler {
public:
    static void Describe(Type<Control>& type);
    bool IsInteractable() const;  ///< false if the control or a parent group is disabled
    void SetInteractable(bool value) { isInteractable = value; }
    /// True while the control is pressed and the finger is still on it.
    bool IsPressed() const { return isPressed && !isFingerOutside; }

    void OnPointerDown(const PointerEvent&) override {
        isPressed = IsInteractable();
        wasDisabledOnPress = !isPressed;
    }
    void OnPointerUp(const PointerEvent&) override { isPressed = false; }
    void OnPointerEnter(const PointerEvent&) override { isFingerOutside = false; }
    void OnPointerExit(const PointerEvent&) override { isFingerOutside = true; }
    void OnDisable() override { isPressed = false; }

protected:
    /// True if the control was disabled when the current press began, in which case the click must be ignored.
    bool WasDisabledOnPress() const { return wasDisabledOnPress; }

private:
    bool isInteractable = true;
    bool isPressed = false, wasDisabledOnPress = false;
    bool isFingerOutside = false;
};

/// A button. When clicked, it runs its `clickActions`, which content files define, and then raises `clicked`.
/// Clones of the button get a copy of the actions.
class Button : public Control, public ClickHandler {
public:
    static void Describe(Type<Button>& type);
    std::vector<ActionCall> clickActions;
    Event<> clicked;

    void Click();
    void OnPointerClick(const PointerEvent&) override;
    void Update() override;
};

class Toggle : public Control, public ClickHandler {
public:
    static void Describe(Type<Toggle>& type);
    bool IsOn() const { return isOn; }
    void SetOn(bool value, bool shouldNotify = true);
    Event<bool> valueChanged;
    std::vector<ActionCall> changeActions;
    void OnPointerClick(const PointerEvent&) override;
    void OnEnable() override;

private:
    void UpdateCheckmark();
    bool isOn = false;
    Ref<Object> checkmark;  // shown while the toggle is on
};

class Slider : public Control, public DragHandler {
public:
    static void Describe(Type<Slider>& type);
    float Value() const { return value; }
    void SetValue(float value, bool shouldNotify = true);
    float minValue = 0, maxValue = 1;
    bool hasIntegerValue = false;
    Event<float> valueChanged;
    std::vector<ActionCall> changeActions;
    void OnPointerDown(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEnable() override;

private:
    void SetValueAt(Vec2 screenPoint);
    void UpdateView();
    float value = 0;
    Ref<Object> fill, knob;
};

/// A single-line text field. Rejects characters that are missing from the font. `filterCharacter` can replace a typed
/// character, or return 0 to reject it.
class TextField : public Control, public ClickHandler, public FocusHandler {
public:
    static void Describe(Type<TextField>& type);
    const std::string& Content() const { return content; }
    void SetContent(std::string_view value);
    int maxLength = 0;  ///< maximum number of characters; 0: no limit
    std::function<char32_t(const std::string& content, size_t position, char32_t typedCharacter)> filterCharacter;
    Event<const std::string&> contentChanged;
    /// Raised whenever editing ends, even if a press elsewhere or a closing dialog ends it.
    Event<const std::string&> editingEnded;
    bool IsEditing() const { return isEditing; }
    /// The number of characters before the cursor.
    size_t CursorIndex() const { return cursorIndex; }
    void SetCursorIndex(size_t index);
    void BeginEditing();
    void EndEditing();

    // Input from the device.
    void InsertText(std::string_view typedText);
    void DeleteBackward();

    void OnPointerClick(const PointerEvent&) override;
    void OnFocusLost() override { EndEditing(); }
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void UpdateView();
    bool CanEdit() const;
    bool CanDisplay(char32_t character) const;
    size_t CursorIndexAt(Vec2 screenPoint) const;
    std::string content;
    size_t cursorIndex = 0;
    bool isEditing = false, wasLastInputRejected = false;
    Ref<Text> text;
    Ref<Object> cursor;
    Ref<Object> hint;           // shown while the field is empty and not being edited
    Ref<Object> rejectionHint;  // shown while the field is empty because typed characters were rejected
};

/// Lets the player drag its object. Every `dragBegan` event is followed by a `dragEnded` event, even if the drag is
/// cancelled because the object is deactivated.
class Draggable : public Component, public DragHandler {
public:
    static void Describe(Type<Draggable>& type);
    Event<const PointerEvent&> dragBegan, dragMoved, dragEnded;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void OnDisable() override;

private:
    void MoveWithFinger(Vec2 from, Vec2 to);
    PointerEvent lastEvent;  // the latest event of the current drag
};

/// A scrollable view of a larger child object. Positions are normalised: 0 is the left or bottom end, and 1 the right
/// or top end. Values outside this range mean that the content has been dragged past its end.
class ScrollView : public Component, public DragHandler {
public:
    static void Describe(Type<ScrollView>& type);
    bool horizontal = false, vertical = true;

    Object* ContentObject() const { return content; }
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);
    /// How far the content can scroll, in layout units. 0 if it fits into the view.
    Vec2 ScrollRange() const;
    void ScrollTo(float verticalPosition) { SetNormalizedPosition({NormalizedPosition().x, verticalPosition}); }
    Vec2 Velocity() const { return velocity; }
    void SetVelocity(Vec2 value) { velocity = value; }
    bool IsDragging() const { return isDragging; }
    Event<Vec2> positionChanged;

    void OnDragPossible(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void OnDisable() override;
    void LateUpdate() override;

protected:
    Ref<Object> content;
    Vec2 velocity{0};
    bool isDragging = false;

private:
    /// How far the content has been scrolled past its end, in layout units, or 0 if it hasn't. The sign is the
    /// direction.
    Vec2 Overscroll() const;
    bool CanScroll(int axis) const { return axis == 0 ? horizontal : vertical; }
    void MoveContent(int axis, float distance);
    void ApplyInertia(int axis);
    Vec2 dragDelta{0};  // how far the finger has moved the content in this frame
    Vec2 lastNormalizedPosition{-1};
};

/// Fades out the top and the bottom of a vertical list while there is more content in that direction. Requires a
/// ScrollView and a Clip2D on the same object.
class ScrollWithGradients : public Component {
public:
    static void Describe(Type<ScrollWithGradients>&) {}
    void LateUpdate() override;
};

/// Arranges its children in a row, or in a column if `isVertical` is true. Texts are resized to fit their content;
/// other children keep their size.
class StackLayout : public Component {
public:
    static void Describe(Type<StackLayout>& type);
    float spacing = 0;
    Vec4 margin{0};  ///< left, bottom, right, top
    Align align = Align::Center;
    bool isVertical = false;
    float PreferredWidth() const { return PreferredSize().x; }
    float PreferredHeight() const { return PreferredSize().y; }
    /// Positions the children. Also called automatically every frame, so call it only if you need the positions
    /// earlier.
    void ArrangeChildren();
    void LateUpdate() override;

private:
    Vec2 PreferredSize() const;
};

}  // namespace Corvane::Engine
