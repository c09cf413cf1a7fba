#include "engine/device/Input.h"

#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {

struct AxisKeys {
    std::string_view name;
    std::array<Key, 2> lower, higher;
};
constexpr AxisKeys kAxes[] = {
    {"Horizontal", {Key::Left, Key::A}, {Key::Right, Key::D}},
    {"Vertical", {Key::Down, Key::S}, {Key::Up, Key::W}},
};

/// The value of an axis from the keyboard alone: -1, 0 or 1.
float KeyboardAxis(const AxisKeys& axis, const Input& input) {
    const auto isDown = [&input](Key key) { return input.IsKeyDown(key); };
    return float(std::ranges::any_of(axis.higher, isDown)) - float(std::ranges::any_of(axis.lower, isDown));
}

struct ButtonKey {
    std::string_view name;
    Key key;
};
constexpr ButtonKey kButtons[] = {
    {"Pass", Key::J}, {"Shoot", Key::K}, {"Special", Key::L}, {"Slide", Key::I}, {"Help", Key::H}};

template <class T>
void Append(std::vector<T>& target, const std::vector<T>& source) {
    target.insert(target.end(), source.begin(), source.end());
}

}  // namespace

Input::Input(World& world) : world(world) {
    world.AddCallback(Phase::Input, [this] { BeginFrame(); });
    world.pauseChanged.Subscribe(this, [this](bool isPaused) {
        if (isPaused) ReleaseAll();
    });
    world.focusChanged.Subscribe(this, [this](bool hasFocus) {
        if (!hasFocus) ReleaseAll();
    });
}
Input::~Input() = default;

void Input::QueueEvents(const InputEvents& events) {
    for (const Touch& touch : events.touches) {
        const bool hasBegun = touch.phase == TouchPhase::Began;
        if (hasBegun || touch.HasEnded())
            std::erase_if(touchStartTimes, [&](const auto& f) { return f.first == touch.fingerId; });
        if (hasBegun) touchStartTimes.emplace_back(touch.fingerId, world.clock.RealTime());
    }
    Append(queuedInput.touches, events.touches);
    Append(queuedInput.keys, events.keys);
    queuedInput.typedText += events.typedText;
    queuedInput.isBackPressed |= events.isBackPressed;
    Append(queuedInput.gamepadAxes, events.gamepadAxes);
    Append(queuedInput.gamepadButtons, events.gamepadButtons);
}

bool Input::ButtonState::TryApply(bool isPressed) {
    if (hasChanged) return false;
    hasChanged = std::exchange(isDown, isPressed) != isPressed;
    return true;
}

void Input::BeginFrame() {
    std::erase_if(touches, [](const Touch& touch) { return touch.HasEnded(); });
    for (Touch& touch : touches) touch.phase = TouchPhase::Still, touch.delta = Vec2(0);
    ApplyTouches();

    for (ButtonState& key : keys) key.hasChanged = false;
    std::erase_if(queuedInput.keys,
                  [this](const auto& event) { return keys[size_t(event.first)].TryApply(event.second); });
    hasUsedMovementKeys |=
        std::ranges::any_of(kAxes, [this](const AxisKeys& axis) { return KeyboardAxis(axis, *this) != 0; });
    for (auto& [name, button] : gamepadButtons) button.hasChanged = false;
    std::erase_if(queuedInput.gamepadButtons,
                  [this](const auto& event) { return gamepadButtons[event.first].TryApply(event.second); });
    for (const auto& [name, value] : queuedInput.gamepadAxes) gamepadAxes[name] = value;
    queuedInput.gamepadAxes.clear();

    isBackPressed = std::exchange(queuedInput.isBackPressed, false);
    if (!touches.empty()) world.GetService<PointerInput>().SetTouches(touches);
    EnterText(queuedInput.typedText);
    queuedInput.typedText.clear();
}

void Input::ApplyTouches() {
    size_t deferred = 0;
    for (const Touch event : queuedInput.touches) {
        const auto isSame = [&](const Touch& other) { return other.fingerId == event.fingerId; };
        if (std::any_of(queuedInput.touches.begin(), queuedInput.touches.begin() + long(deferred), isSame) ||
            !TryApplyTouch(event)) {
            queuedInput.touches[deferred++] = event;
        }
    }
    queuedInput.touches.resize(deferred);
}

/// Applies a touch event. Returns false if the event must be deferred to the next frame, e.g. because the touch began
/// in this one.
bool Input::TryApplyTouch(const Touch& event) {
    const auto touch = std::ranges::find(touches, event.fingerId, &Touch::fingerId);
    if (touch == touches.end()) {
        if (event.phase != TouchPhase::Began) return true;
        if (!allowsMultiTouch && !CancelActiveTouch()) return false;
        touches.push_back({event.fingerId, TouchPhase::Began, event.position, Vec2(0)});
        return true;
    }
    if (touch->HasEnded() || touch->phase == TouchPhase::Began) return false;
    touch->delta += event.position - touch->position;
    touch->position = event.position;
    if (event.HasEnded()) {
        touch->phase = event.phase;
    } else if (touch->phase == TouchPhase::Still && event.phase != TouchPhase::Still) {
        touch->phase = TouchPhase::Moved;
    }
    return true;
}

/// Cancels the active touch, if there is one. Returns false if this must be deferred to the next frame, because the
/// touch began in this one.
bool Input::CancelActiveTouch() {
    for (Touch& touch : touches) {
        if (touch.phase == TouchPhase::Began) return false;
        if (!touch.HasEnded()) touch.phase = TouchPhase::Cancelled;
    }
    return true;
}

void Input::EnterText(std::string_view typed) {
    if (typed.empty()) return;
    Object* const focus = world.GetService<PointerInput>().FocusedObject();
    TextField* const field = focus ? focus->Get<TextField>() : nullptr;
    for (size_t at = 0; at < typed.size() && field && field->IsEditing();) {
        const size_t end = std::min(typed.find_first_of("\b\n", at), typed.size());
        if (end > at) {
            field->InsertText(typed.substr(at, end - at));
            at = end;
        } else {
            typed[at++] == '\b' ? field->DeleteBackward() : field->EndEditing();
        }
    }
}

int Input::CountRecentTouches(double maxAge) const {
    const double now = world.clock.RealTime();  // replays set this clock back, so the difference can be negative
    return int(
        std::ranges::count_if(touchStartTimes, [&](const auto& f) { return std::abs(now - f.second) <= maxAge; }));
}

void Input::ReleaseAll() {
    queuedInput = {};
    touchStartTimes.clear();
    for (const Touch& touch : touches) {
        if (!touch.HasEnded())
            queuedInput.touches.push_back({touch.fingerId, TouchPhase::Cancelled, touch.position, Vec2(0)});
    }
    for (size_t key = 0; key < keys.size(); ++key) {
        if (keys[key].isDown) queuedInput.keys.push_back({Key(key), false});
    }
    for (const auto& [name, button] : gamepadButtons) queuedInput.gamepadButtons.push_back({name, false});
    for (const auto& [name, value] : gamepadAxes) queuedInput.gamepadAxes.push_back({name, 0.0f});
}

bool Input::WasAnythingPressed() const {
    return std::ranges::count(touches, TouchPhase::Began, &Touch::phase) > 0 ||
           std::ranges::any_of(keys, &ButtonState::WasPressed) ||
           std::ranges::any_of(gamepadButtons, [](const auto& button) { return button.second.WasPressed(); });
}

// ---- Axes and buttons by name ----

float Input::Axis(std::string_view name) const {
    const auto pad = gamepadAxes.find(name);
    float value = pad == gamepadAxes.end() ? 0 : pad->second;
    for (const AxisKeys& axis : kAxes) {
        if (axis.name == name) value += KeyboardAxis(axis, *this);
    }
    return std::clamp(value, -1.0f, 1.0f);
}

std::string Input::KeyLabel(std::string_view buttonName) {
    const auto key = std::ranges::find(kButtons, buttonName, &ButtonKey::name);
    return key == std::end(kButtons) ? "" : std::string(1, char('A' + int(key->key)));
}

Input::ButtonState Input::GetButtonState(std::string_view name) const {
    const auto pad = gamepadButtons.find(name);
    const ButtonState onPad = pad == gamepadButtons.end() ? ButtonState() : pad->second;
    const auto key = std::ranges::find(kButtons, name, &ButtonKey::name);
    const ButtonState onKeys = key == std::end(kButtons) ? ButtonState() : keys[size_t(key->key)];
    const bool isDown = onPad.isDown || onKeys.isDown;
    const bool wasDown = onPad.WasDownLastFrame() || onKeys.WasDownLastFrame();
    return {isDown, isDown != wasDown};
}

}  // namespace Corvane::Engine
