
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {
const ComponentRegistration<Button> kButton;
const ComponentRegistration<Toggle> kToggle;
const ComponentRegistration<Slider> kSlider;
const ComponentRegistration<Draggable> kDraggable;

void InvokeAll(const std::vector<ActionCall>& calls, Object& caller) {
    for (const ActionCall& call : std::vector(calls)) call.Invoke(caller);
}
}  // namespace

void Control::Describe(Type<Control>& type) { type.Field("interactable", &Control::isInteractable); }

bool Control::IsInteractable() const {
    if (!isInteractable) return false;
    for (const Object* object = &GetObject(); object; object = object->Parent()) {
        const Group* group = object->Get<Group>();
        if (group && group->IsActive() && !group->isInteractable) return false;
    }
    return true;
}

// ---- Button ----

void Button::Describe(Type<Button>& type) {
    type.Base<Control>();
    type.Field("click", &Button::clickActions);
}

void Button::Click() {
    if (!IsInteractable()) return;
    InvokeAll(clickActions, GetObject());
    clicked.Raise();
}

void Button::OnPointerClick(const PointerEvent&) {
    if (!WasDisabledOnPress()) Click();
}

void Button::Update() {
    constexpr float kSecondsDown = 0.05f, kSecondsUp = 0.12f;
    Panel* face = GetObject().Get<Panel>();
    if (!face) return;
    const float time = GetWorld().clock.RealDeltaTime();
    face->pressFraction = IsPressed() ? MoveTowards(face->pressFraction, 1, time / kSecondsDown)
                                      : MoveTowards(face->pressFraction, 0, time / kSecondsUp);
}

// ---- Toggle ----

void Toggle::Describe(Type<Toggle>& type) {
    type.Base<Control>();
    type.Fields<&Toggle::isOn>();
    type.Field("mark", &Toggle::checkmark);
    type.Field("change", &Toggle::changeActions);
}

void Toggle::SetOn(bool value, bool shouldNotify) {
    const bool hasChanged = std::exchange(isOn, value) != value;
    UpdateCheckmark();
    if (!hasChanged || !shouldNotify) return;
    InvokeAll(changeActions, GetObject());
    valueChanged.Raise(isOn);
}

void Toggle::UpdateCheckmark() { checkmark->SetActive(isOn); }
void Toggle::OnEnable() { UpdateCheckmark(); }
void Toggle::OnPointerClick(const PointerEvent&) {
    if (!WasDisabledOnPress() && IsInteractable()) SetOn(!isOn);
}

// ---- Slider ----

void Slider::Describe(Type<Slider>& type) {
    type.Base<Control>();
    type.Fields<&Slider::value, &Slider::minValue, &Slider::maxValue, &Slider::hasIntegerValue>();
    type.Field("fill", &Slider::fill).MarkOptional();
    type.Field("knob", &Slider::knob).MarkOptional();
    type.Field("change", &Slider::changeActions);
}

void Slider::SetValue(float newValue, bool shouldNotify) {
    newValue = std::clamp(hasIntegerValue ? std::round(newValue) : newValue, std::min(minValue, maxValue),
                          std::max(minValue, maxValue));
    const bool hasChanged = std::exchange(value, newValue) != newValue;
    UpdateView();
    if (!hasChanged || !shouldNotify) return;
    InvokeAll(changeActions, GetObject());
    valueChanged.Raise(value);
}

void Slider::UpdateView() {
    const float share = InverseLerp(minValue, maxValue, value);
    if (fill && fill->GetLayoutRect()) fill->GetLayoutRect()->SetAnchors({0, 0}, {share, 1});
    if (knob && knob->GetLayoutRect()) knob->GetLayoutRect()->SetAnchor({share, 0.5f});
}

void Slider::SetValueAt(Vec2 screenPoint) {
    const Rect area = GetObject().GetLayoutRect()->LocalRect();
    const float share = Clamp01((ScreenToLocal(GetObject(), screenPoint).x - area.min.x) / std::max(area.size.x, 1.0f));
    SetValue(std::lerp(minValue, maxValue, share));
}

void Slider::OnEnable() { SetValue(value, false); }
void Slider::OnPointerDown(const PointerEvent& event) {
    Control::OnPointerDown(event);
    if (IsInteractable()) SetValueAt(event.position);
}
void Slider::OnDrag(const PointerEvent& event) {
    if (IsInteractable()) SetValueAt(event.position);
}

// ---- Draggable ----

void Draggable::Describe(Type<Draggable>&) {}

void Draggable::MoveWithFinger(Vec2 from, Vec2 to) {
    const Object* parent = GetObject().Parent();
    LayoutRect* rect = GetObject().GetLayoutRect();
    if (rect && parent) rect->SetPosition(rect->Position() + ScreenToLocal(*parent, to) - ScreenToLocal(*parent, from));
}

void Draggable::OnBeginDrag(const PointerEvent& event) {
    lastEvent = event;
    MoveWithFinger(event.pressPosition, event.position - event.delta);  // the movement before the drag began
    dragBegan.Raise(event);
}

void Draggable::OnDrag(const PointerEvent& event) {
    if (!lastEvent.isDragging) return;
    lastEvent = event;
    MoveWithFinger(event.position - event.delta, event.position);
    dragMoved.Raise(event);
}

void Draggable::OnEndDrag(const PointerEvent& event) {
    if (std::exchange(lastEvent.isDragging, false)) dragEnded.Raise(event);
}

void Draggable::OnDisable() {
    lastEvent.isCancelled = true;
    OnEndDrag(PointerEvent(lastEvent));
}

}  // namespace Corvane::Engine
