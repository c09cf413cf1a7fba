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
    bool IsPressed() const { return isPressed; }

    void OnPointerDown(const PointerEvent&) override { isPressed = IsInteractable(); }
    void OnPointerUp(const PointerEvent&) override { isPressed = false; }
    void OnPointerEnter(const PointerEvent&) override {}
    void OnPointerExit(const PointerEvent&) override {}
    void OnDisable() override { isPressed = false; }

private:
    bool isInteractable = true;
    bool isPressed = false;
};

/// Content binds actions ("click"), code listens to `clicked`; a copy keeps what content bound. While it is pressed, its
/// panel sinks onto its lip and takes the children along.
class Button : public Control, public ClickHandler {
public:
    static void Describe(Type<Button>& type);
    std::vector<Call> click;
    Event<> clicked;

    void Click();
    void OnPointerClick(const PointerEvent&) override;
    void Update() override;

private:
    void Sink(float amount);
    float sunk = 0;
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

/// One line of writing. `check` may change a typed character or refuse it (0).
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
    void BeginWriting();
    void EndWriting();

    // From the device.
    void Type(std::string_view typed);
    void Erase();

    void OnPointerClick(const PointerEvent&) override;
    void OnFocusLost() override { EndWriting(); }
    void OnDisable() override;
    void Update() override;

private:
    void Show();
    std::string content;
    bool isWriting = false;
    Ref<Text> text;
    Ref<Object> cursor;
    Ref<Object> hint;  // shown while it is empty
};

/// Follows the finger that drags it.
class Draggable : public Component, public DragHandler {
public:
    static void Describe(Type<Draggable>& type);
    Event<const PointerEvent&> began, moved, ended;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
};

/// A window on a larger content that can be dragged, thrown and moved by code. Positions are normalised: 1 is the top and
/// the right end; content that fits is left alone.
class ScrollView : public Component, public DragHandler, public PressHandler {
public:
    static void Describe(Type<ScrollView>& type);
    bool horizontal = false, vertical = true;
    bool hasInertia = true;
    float slowing = 0.135f;  ///< share of the speed that is left after a second
    float elasticity = 0.1f;  ///< seconds to spring back; 0: stops hard at the ends

    Object* ContentObject() const { return content; }
    Vec2 Position() const;
    void SetPosition(Vec2 normalized);
    void ScrollTo(float vertical) { SetPosition({Position().x, vertical}); }
    Vec2 Velocity() const { return velocity; }
    void SetVelocity(Vec2 value) { velocity = value; }
    bool IsDragging() const { return isDragging; }
    Event<Vec2> positionChanged;

    void OnPointerDown(const PointerEvent&) override;
    void OnPointerUp(const PointerEvent&) override {}
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent&) override;
    void OnEndDrag(const PointerEvent&) override;
    void LateStep() override;

protected:
    Ref<Object> content;
    Vec2 velocity{0};
    bool isDragging = false;

private:
    Vec2 Room() const;  // how much larger the content is than the view
    /// How far content at a place leaves a gap at an end, and towards which.
    Vec2 Gap() const;
    void Move(Vec2 by);
    Vec2 OwnPoint(Vec2 screenPoint) const;
    Vec2 dragStart{0}, contentStart{0}, lastPosition{-1};
};

/// Places its children in a line: texts by the width they need, the others by their size.
class Row : public Component {
public:
    static void Describe(Type<Row>& type);
    float spacing = 0;
    Vec4 margin{0};  ///< left, bottom, right, top
    Align align = Align::Center;
    bool isVertical = false;
    float PreferredWidth() const { return Extent().x; }
    float PreferredHeight() const { return Extent().y; }
    /// Done every frame, and at once when asked.
    void Arrange();
    void LateStep() override { Arrange(); }

private:
    Vec2 Extent() const;
};

}  // namespace Corvane::Engine
