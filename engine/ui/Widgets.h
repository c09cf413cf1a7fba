#pragma once

#include "engine/scene/Call.h"
#include "engine/ui/Pointer.h"

namespace Corvane::Engine {

/// What all controls share: whether they can be used. One that cannot still blocks what lies behind it.
class Control : public Component, public PressHandler, public HoverHandler {
public:
    static void Describe(Type<Control>& type);
    bool IsInteractable() const;  ///< itself and all groups above it
    void SetInteractable(bool value) { isInteractable = value; }
    /// The finger that came down on it is still there.
    bool IsPressed() const { return isPressed && !hasLeft; }

    void OnPointerDown(const PointerEvent&) override {
        isPressed = IsInteractable();
        isRefused = !isPressed;
    }
    void OnPointerUp(const PointerEvent&) override { isPressed = false; }
    void OnPointerEnter(const PointerEvent&) override { hasLeft = false; }
    void OnPointerExit(const PointerEvent&) override { hasLeft = true; }
    void OnDisable() override { isPressed = false; }

protected:
    /// The last press came while it could not be used, so its click means nothing either.
    bool IsRefused() const { return isRefused; }

private:
    bool isInteractable = true;
    bool isPressed = false, isRefused = false;
    bool hasLeft = false;
};

/// Content binds actions ("click"), code listens to `clicked`; a copy keeps what content bound. While it is pressed,
/// its panel sinks onto its lip and takes the children along.
class Button : public Control, public ClickHandler {
public:
    static void Describe(Type<Button>& type);
    std::vector<Call> click;
    Event<> clicked;

    void Click();
    void OnPointerClick(const PointerEvent&) override;
    void Update() override;
};

class Toggle : public Control, public ClickHandler {
public:
    static void Describe(Type<Toggle>& type);
    bool IsOn() const { return isOn; }
    void SetOn(bool value, bool tells = true);
    Event<bool> changed;
    std::vector<Call> change;
    void OnPointerClick(const PointerEvent&) override;
    void OnEnable() override;

private:
    void Show();
    bool isOn = false;
    Ref<Object> mark;  // shown while it is on
};

class Slider : public Control, public DragHandler {
public:
    static void Describe(Type<Slider>& type);
    float Value() const { return value; }
    void SetValue(float value, bool tells = true);
    float lowest = 0, highest = 1;
    bool isWhole = false;
    Event<float> changed;
    std::vector<Call> change;
    void OnPointerDown(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEnable() override;

private:
    void Follow(Vec2 screenPoint);
    void Show();
    float value = 0;
    Ref<Object> fill, knob;
};

/// One line of writing, in letters that the typeface has: of others one would see boxes. `check` may change a typed
/// character or refuse it (0); `at` tells how many stand before it.
class TextField : public Control, public ClickHandler, public FocusHandler {
public:
    static void Describe(Type<TextField>& type);
    const std::string& Content() const { return content; }
    void SetContent(std::string_view value);
    int limit = 0;  ///< characters; 0: none
    std::function<char32_t(const std::string& content, size_t at, char32_t typed)> check;
    Event<const std::string&> changed;
    Event<const std::string&> ended;  ///< always sent, also when another press or a closing window ends it
    bool IsWriting() const { return isWriting; }
    /// How many characters stand before the cursor.
    size_t Caret() const { return caret; }
    void SetCaret(size_t characters);
    void BeginWriting();
    void EndWriting();

    // From the device.
    void Type(std::string_view typed);
    void Erase();

    void OnPointerClick(const PointerEvent&) override;
    void OnFocusLost() override { EndWriting(); }
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void Show();
    bool CanWrite() const;
    bool CanShow(char32_t character) const;
    size_t CaretUnder(Vec2 screenPoint) const;
    std::string content;
    size_t caret = 0;
    bool isWriting = false, isRefused = false;
    Ref<Text> text;
    Ref<Object> cursor;
    Ref<Object> hint;     // shown while it is empty
    Ref<Object> letters;  // shown while it is empty because what was typed was refused
};

/// Follows the finger that drags it. Every drag that began also ends, cancelled if the object is switched off.
class Draggable : public Component, public DragHandler {
public:
    static void Describe(Type<Draggable>& type);
    Event<const PointerEvent&> began, moved, ended;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void OnDisable() override;

private:
    void Follow(Vec2 from, Vec2 to);
    PointerEvent last;  // of the drag that goes on
};

/// A window on a larger content, its child, that can be dragged, thrown and moved by code at any time. Positions are
/// normalised: 1 is the top and the right end, beyond 0 and 1 it is pulled past an end. Writing the position of content
/// that fits does nothing. A class of its own that shall hear of clicks is a ClickHandler too.
class ScrollView : public Component, public DragHandler {
public:
    static void Describe(Type<ScrollView>& type);
    bool horizontal = false, vertical = true;

    Object* ContentObject() const { return content; }
    Vec2 Position() const;
    void SetPosition(Vec2 normalized);
    /// How much larger the content is than the view.
    Vec2 Room() const;
    void ScrollTo(float vertical) { SetPosition({Position().x, vertical}); }
    Vec2 Velocity() const { return velocity; }
    void SetVelocity(Vec2 value) { velocity = value; }
    bool IsDragging() const { return isDragging; }
    Event<Vec2> positionChanged;

    void OnDragPossible(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void OnDisable() override;
    void LateStep() override;

protected:
    Ref<Object> content;
    Vec2 velocity{0};
    bool isDragging = false;

private:
    /// How far content at a place leaves a gap at an end, and towards which.
    Vec2 Gap() const;
    bool Scrolls(int axis) const { return axis == 0 ? horizontal : vertical; }
    void Move(int axis, float by);
    void Glide(int axis);
    Vec2 pulled{0};  // by the finger in this frame
    Vec2 lastPosition{-1};
};

/// Lets a list that scrolls upwards fade at its ends, but not at one that it has reached. Beside its ScrollView and its
/// Clip2D.
class ScrollWithGradients : public Component {
public:
    static void Describe(Type<ScrollWithGradients>&) {}
    void LateStep() override;
};

/// Places its children in a line: texts by the room they need, the others by their size.
class Row : public Component {
public:
    static void Describe(Type<Row>& type);
    float spacing = 0;
    Vec4 margin{0};  ///< left, bottom, right, top
    Align align = Align::Center;
    bool isVertical = false;
    float PreferredWidth() const { return Extent().x; }
    float PreferredHeight() const { return Extent().y; }
    /// Done every frame while its canvas is on, as soon as that is switched on, and at once when asked.
    void Arrange();
    void LateStep() override;

private:
    Vec2 Extent() const;
};

}  // namespace Corvane::Engine
