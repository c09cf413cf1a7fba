#include "engine/device/Window.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Host.h"
#include "engine/scene/Camera.h"
#include "engine/ui/SafeArea.h"
#include "engine/ui/Widgets.h"

namespace Corvane::Engine {

namespace {

constexpr int kMouseFinger = 0, kFirstFinger = 1;
constexpr int kPausedWait = 250;  ///< how long to wait for an event while paused, in milliseconds

struct KeyCode {
    SDL_Scancode code;
    Key key;
};
constexpr KeyCode kKeyCodes[] = {
    {SDL_SCANCODE_LEFT, Key::Left},      {SDL_SCANCODE_RIGHT, Key::Right},
    {SDL_SCANCODE_UP, Key::Up},          {SDL_SCANCODE_DOWN, Key::Down},
    {SDL_SCANCODE_SPACE, Key::Space},    {SDL_SCANCODE_RETURN, Key::Enter},
    {SDL_SCANCODE_KP_ENTER, Key::Enter}, {SDL_SCANCODE_TAB, Key::Tab},
    {SDL_SCANCODE_ESCAPE, Key::Escape},  {SDL_SCANCODE_BACKSPACE, Key::Backspace},
    {SDL_SCANCODE_DELETE, Key::Delete},  {SDL_SCANCODE_LSHIFT, Key::Shift},
    {SDL_SCANCODE_RSHIFT, Key::Shift},   {SDL_SCANCODE_LCTRL, Key::Control},
    {SDL_SCANCODE_RCTRL, Key::Control},  {SDL_SCANCODE_LALT, Key::Alt},
    {SDL_SCANCODE_EQUALS, Key::Plus},    {SDL_SCANCODE_KP_PLUS, Key::Plus},
    {SDL_SCANCODE_MINUS, Key::Minus},    {SDL_SCANCODE_KP_MINUS, Key::Minus},
    {SDL_SCANCODE_COMMA, Key::Comma},    {SDL_SCANCODE_PERIOD, Key::Period},
    {SDL_SCANCODE_0, Key::Digit0},
};

std::optional<Key> KeyOf(SDL_Scancode code) {
    const auto within = [code](SDL_Scancode first, SDL_Scancode last) { return code >= first && code <= last; };
    if (within(SDL_SCANCODE_A, SDL_SCANCODE_Z)) return Key(int(Key::A) + code - SDL_SCANCODE_A);
    if (within(SDL_SCANCODE_1, SDL_SCANCODE_9)) return Key(int(Key::Digit1) + code - SDL_SCANCODE_1);
    if (within(SDL_SCANCODE_F1, SDL_SCANCODE_F12)) return Key(int(Key::F1) + code - SDL_SCANCODE_F1);
    const auto found = std::ranges::find(kKeyCodes, code, &KeyCode::code);
    return found == std::end(kKeyCodes) ? std::nullopt : std::optional(found->key);
}

/// The area of a UI object, relative to the window's upper left corner. `window` is the size of the window, in the same
/// unit as the result.
Rect AreaInWindow(const Object& object, Vec2 window) {
    const Rect local = object.GetLayoutRect()->LocalRect();
    const Vec2 scale = window / object.GetWorld().GetService<Screen>().size;
    const Vec2 low = LocalToScreen(object, local.min) * scale, high = LocalToScreen(object, local.Max()) * scale;
    return {{low.x, window.y - high.y}, high - low};
}

struct PadButton {
    uint8_t button;
    const char* name;
};
constexpr PadButton kPadButtons[] = {
    {SDL_CONTROLLER_BUTTON_A, "Pass"},
    {SDL_CONTROLLER_BUTTON_B, "Shoot"},
    {SDL_CONTROLLER_BUTTON_X, "Special"},
    {SDL_CONTROLLER_BUTTON_Y, "Slide"},
    {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, "Help"},
};

/// A D-pad button of a gamepad. It acts like a stick that is pushed all the way in `direction`.
struct DpadButton {
    uint8_t button;
    Vec2 direction;
};
constexpr DpadButton kDpadButtons[] = {
    {SDL_CONTROLLER_BUTTON_DPAD_LEFT, {-1, 0}},
    {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, {1, 0}},
    {SDL_CONTROLLER_BUTTON_DPAD_DOWN, {0, -1}},
    {SDL_CONTROLLER_BUTTON_DPAD_UP, {0, 1}},
};

/// Applies a dead zone, because released sticks aren't exactly centred. Also scales the value to reach 1 slightly
/// early, because many sticks can't be pushed all the way in every direction.
Vec2 ApplyDeadZone(Vec2 stick) {
    constexpr float kDeadZone = 0.2f, kFullRange = 0.95f;
    const float length = glm::length(stick);
    return length > kDeadZone ? stick / length * InverseLerp(kDeadZone, kFullRange, length) : Vec2(0);
}

/// Whether a touch was cancelled. The web build reports this as a finger that is lifted far outside the screen.
bool IsCancelled(const SDL_TouchFingerEvent& finger) { return finger.x < -5; }

/// Whether there is a display. If there is none, SDL falls back to a video driver without visible output.
bool HasDisplay() {
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    return driver != "offscreen" && driver != "dummy";
}

/// Creates a window and its OpenGL context. Returns nullptr on failure. `samples` is the number of samples per pixel
/// for antialiasing.
SDL_GLContext CreateContext(SDL_Window*& window, const WindowSettings& settings, int samples) {
    const uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI |
                           (settings.isHidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE) |
                           (settings.isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    const std::pair<SDL_GLattr, int> attributes[] = {{SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
                                                     {SDL_GL_CONTEXT_MAJOR_VERSION, 3},
                                                     {SDL_GL_CONTEXT_MINOR_VERSION, 0},
                                                     {SDL_GL_RED_SIZE, 8},
                                                     {SDL_GL_GREEN_SIZE, 8},
                                                     {SDL_GL_BLUE_SIZE, 8},
                                                     {SDL_GL_DEPTH_SIZE, 24},
                                                     {SDL_GL_MULTISAMPLEBUFFERS, samples > 0},
                                                     {SDL_GL_MULTISAMPLESAMPLES, samples}};
    for (const auto& [attribute, value] : attributes) SDL_GL_SetAttribute(attribute, value);
    window = SDL_CreateWindow(settings.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                              int(settings.size.x), int(settings.size.y), flags);
    if (SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr) return context;
    if (window) SDL_DestroyWindow(window);
    return nullptr;
}

}  // namespace

std::unique_ptr<Window> Window::Open(World& world, const WindowSettings& settings) {
    if (settings.isHidden) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        // The events of a hidden window aren't polled, so let signals such as SIGINT end the program directly.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    }
    // Disable SDL's conversion between touch and mouse events, because HandleMouse converts the mouse to touches
    // itself.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return nullptr;

    SDL_Window* window = nullptr;
    if (settings.isHidden || HasDisplay()) {
        for (const int samples : {4, 0}) {  // falls back to 0 if the system doesn't support multisampling
            if (SDL_GLContext context = CreateContext(window, settings, samples)) {
                return std::unique_ptr<Window>(new Window(world, window, context));
            }
        }
        Log::Warning(std::string("OpenGL isn't available: ") + SDL_GetError());
    }
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return nullptr;
}

Window::Window(World& world, SDL_Window* window, void* context) : world(world), sdlWindow(window), glContext(context) {
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);
    SDL_GL_SetSwapInterval(1);
    Host::CloseKeyboard();    // SDL starts with text input active
    SDL_EnableScreenSaver();  // SDL starts with the screen saver disabled
    UpdateScreenSize();
}

Window::~Window() {
    SDL_GL_DeleteContext(glContext);
    SDL_DestroyWindow(sdlWindow);
    SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER | SDL_INIT_VIDEO);
}

void Window::Present() { SDL_GL_SwapWindow(sdlWindow); }

double Window::RefreshPeriod() const {
    SDL_DisplayMode mode;
    const bool isKnown = SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(sdlWindow), 0), &mode) == 0;
    return isKnown && mode.refresh_rate > 0 ? 1.0 / mode.refresh_rate : Host::RefreshPeriod();
}

void Window::UpdateScreenSize() {
    const Vec2 size = Host::DrawableSize(sdlWindow);
    if (size.x > 0 && size.y > 0) world.GetService<Screen>().size = size;
}

void Window::ToggleFullScreen() {
    const bool isFull = SDL_GetWindowFlags(sdlWindow) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    SDL_SetWindowFullscreen(sdlWindow, isFull ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
}

// ---- Input events ----

void Window::PollEvents() {
    SDL_Event event;
    // While the game is paused, wait for an event to save power. The web build can't wait, because its only thread also
    // receives the events.
    if (world.IsPaused() && Host::HasThreads() && SDL_WaitEventTimeout(&event, kPausedWait)) QueueEvent(event);
    while (SDL_PollEvent(&event)) QueueEvent(event);
    previousPollTime = std::exchange(currentPollTime, SDL_GetTicks());
    UpdateScreenSize();  // in the web build, the size may change without an event
    auto& screen = world.GetService<Screen>();
    // Turning a phone upside down changes the insets but not the screen size, so always update them.
    screen.insets = Host::SafeAreaInsets(screen.size).value_or(screen.insets);
    world.GetService<DisplayScale>().pixelsPerPoint = Host::PixelsPerPoint();
    UpdateOnScreenKeyboard();
}

/// Queues input events. Handles all other events immediately, but forwards the queued input first, so that events stay
/// in order.
void Window::QueueEvent(const SDL_Event& event) {
    const bool isInput = event.type >= SDL_KEYDOWN && event.type < SDL_CLIPBOARDUPDATE;
    if (!isInput) {
        ForwardInputUntil(1);
        return HandleEvent(event);
    }
    if (event.type == SDL_FINGERMOTION && !IsCancelled(event.tfinger)) AddIntermediateMotion(event);
    queuedSdlEvents.push_back(event);
}

/// Queues interpolated positions before a finger's motion event, because the web build receives only one such event per
/// rendered frame.
void Window::AddIntermediateMotion(const SDL_Event& motion) {
    constexpr int32_t kStep = 16;  // in milliseconds
    uint32_t lastTime = currentPollTime;
    for (const SDL_Event& queued : queuedSdlEvents) {
        const bool isFinger = queued.type >= SDL_FINGERDOWN && queued.type <= SDL_FINGERMOTION;
        if (isFinger && queued.tfinger.fingerId == motion.tfinger.fingerId) lastTime = queued.common.timestamp;
    }
    const auto elapsed = int32_t(motion.common.timestamp - lastTime);
    for (int32_t time = kStep; time < elapsed; time += kStep) {
        SDL_Event intermediate = motion;
        const float remaining = 1 - float(time) / float(elapsed);
        intermediate.common.timestamp = lastTime + uint32_t(time);
        intermediate.tfinger.x -= motion.tfinger.dx * remaining;
        intermediate.tfinger.y -= motion.tfinger.dy * remaining;
        queuedSdlEvents.push_back(intermediate);
    }
}

void Window::ForwardInputUntil(double pollIntervalFraction) {
    const auto isDue = [&](const SDL_Event& event) {
        return pollIntervalFraction >= 1 || int32_t(event.common.timestamp - previousPollTime) <=
                                                pollIntervalFraction * (currentPollTime - previousPollTime);
    };
    const auto firstRemaining = std::ranges::find_if_not(queuedSdlEvents, isDue);
    std::for_each(queuedSdlEvents.begin(), firstRemaining, [this](const SDL_Event& event) { HandleEvent(event); });
    queuedSdlEvents.erase(queuedSdlEvents.begin(), firstRemaining);
    world.GetService<Input>().QueueEvents(translatedInput);
    translatedInput.touches.clear();
    translatedInput.keys.clear();
    translatedInput.typedText.clear();
    translatedInput.isBackPressed = false;
    translatedInput.gamepadAxes.clear();
    translatedInput.gamepadButtons.clear();
}

void Window::UpdateOnScreenKeyboard() {
    // The text field that needs the keyboard: the one being edited or, if there is none, one that is being touched.
    const TextField* field = nullptr;
    world.ForEach<TextField>([&field](const TextField& other) {
        if (other.IsEditing() || (!field && other.IsPressed())) field = &other;
    });
    if (std::exchange(wasEditingText, field != nullptr) && !field) Host::CloseKeyboard();
    if (!field) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(sdlWindow, &width, &height);
    const Rect area = AreaInWindow(field->GetObject(), {width, height});
    (field->IsEditing() ? Host::OpenKeyboard : Host::PrepareKeyboard)(area, field->Content());
}

void Window::HandleEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
        case SDL_APP_TERMINATING:
            return world.Quit();
        case SDL_APP_LOWMEMORY:
            return world.GetService<Device>().lowMemoryWarning.Raise();
        case SDL_APP_WILLENTERBACKGROUND:
            return world.SetPaused(true);
        case SDL_APP_DIDENTERFOREGROUND:
            return world.SetPaused(false);
        case SDL_RENDER_DEVICE_RESET:
            glContext = SDL_GL_GetCurrentContext();
            return graphicsContextLost.Raise();
        case SDL_WINDOWEVENT:
            redrawNeeded.Raise();
            switch (event.window.event) {
                case SDL_WINDOWEVENT_FOCUS_GAINED:
                    return world.SetFocused(true);
                case SDL_WINDOWEVENT_FOCUS_LOST:
                    return world.SetFocused(false);
                case SDL_WINDOWEVENT_MINIMIZED:
                case SDL_WINDOWEVENT_HIDDEN:
                    return world.SetPaused(true);
                case SDL_WINDOWEVENT_RESTORED:
                case SDL_WINDOWEVENT_SHOWN:
                case SDL_WINDOWEVENT_MAXIMIZED:
                    return world.SetPaused(false);
            }
            return;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            return HandleKey(event);
        case SDL_TEXTINPUT:
            translatedInput.typedText += event.text.text;
            return;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEMOTION:
            return HandleMouse(event);
        case SDL_MOUSEWHEEL:
            return HandleWheel(event);
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION:
            return HandleFinger(event);
        case SDL_CONTROLLERDEVICEADDED:
        case SDL_CONTROLLERDEVICEREMOVED:
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
        case SDL_CONTROLLERAXISMOTION:
            return HandleGamepad(event);
    }
}

void Window::HandleKey(const SDL_Event& event) {
    const bool isDown = event.type == SDL_KEYDOWN;
    const SDL_Scancode code = event.key.keysym.scancode;
    if (isDown && code == SDL_SCANCODE_BACKSPACE) translatedInput.typedText += '\b';
    if (isDown && (code == SDL_SCANCODE_RETURN || code == SDL_SCANCODE_KP_ENTER)) translatedInput.typedText += '\n';
    if (event.key.repeat) return;
    if (isDown && (code == SDL_SCANCODE_ESCAPE || code == SDL_SCANCODE_AC_BACK)) translatedInput.isBackPressed = true;
    if (isDown && code == SDL_SCANCODE_F11) ToggleFullScreen();
    if (const auto key = KeyOf(code)) translatedInput.keys.push_back({*key, isDown});
}

void Window::HandleMouse(const SDL_Event& event) {
    const bool isMotion = event.type == SDL_MOUSEMOTION;
    if (isMotion ? !(event.motion.state & SDL_BUTTON_LMASK) : event.button.button != SDL_BUTTON_LEFT) return;
    const Vec2 position = isMotion ? Vec2(event.motion.x, event.motion.y) : Vec2(event.button.x, event.button.y);
    const TouchPhase phase = isMotion                            ? TouchPhase::Moved
                             : event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began
                                                                 : TouchPhase::Ended;
    translatedInput.touches.push_back({kMouseFinger, phase, WindowToScreen(position), Vec2(0)});
}

/// Scrolls the list under the mouse pointer. A horizontal list also responds to vertical scrolling.
void Window::HandleWheel(const SDL_Event& event) {
    constexpr float kStep = 120;  // in layout units
    const Graphic* widget =
        world.GetService<CanvasSystem>().HitTest(WindowToScreen({event.wheel.mouseX, event.wheel.mouseY}));
    ScrollView* list = widget ? widget->GetObject().GetInParents<ScrollView>() : nullptr;
    if (!list || !list->IsActive() || list->IsDragging()) return;
    Vec2 scroll(event.wheel.preciseX, event.wheel.preciseY);
    if (!list->vertical) scroll = {scroll.x - scroll.y, 0};
    const Vec2 scrollRange = glm::max(list->ScrollRange(), Vec2(1));
    list->SetNormalizedPosition(
        glm::clamp(list->NormalizedPosition() + scroll * kStep / scrollRange, Vec2(0), Vec2(1)));
}

/// Converts window coordinates to a position on the screen in pixels, measured from the lower left corner.
Vec2 Window::WindowToScreen(Vec2 windowPosition) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(sdlWindow, &width, &height);
    const Vec2 relative = (windowPosition + 0.5f) / Vec2(width, height);
    return Vec2(relative.x, 1 - relative.y) * world.GetService<Screen>().size;
}

void Window::HandleFinger(const SDL_Event& event) {
    constexpr int64_t kUnused = -1;
    auto finger = std::ranges::find(fingerIds, event.tfinger.fingerId);
    if (finger == fingerIds.end()) {
        if (event.type != SDL_FINGERDOWN) return;
        finger = std::ranges::find(fingerIds, kUnused);
        if (finger == fingerIds.end()) finger = fingerIds.insert(finger, kUnused);
        *finger = event.tfinger.fingerId;
    }
    const bool isCancelled = IsCancelled(event.tfinger);
    if (isCancelled && event.type == SDL_FINGERMOTION) return;
    const TouchPhase phase = event.type == SDL_FINGERDOWN     ? TouchPhase::Began
                             : event.type == SDL_FINGERMOTION ? TouchPhase::Moved
                             : isCancelled                    ? TouchPhase::Cancelled
                                                              : TouchPhase::Ended;
    const Vec2 position = Vec2(event.tfinger.x, 1 - event.tfinger.y) * world.GetService<Screen>().size;
    translatedInput.touches.push_back({kFirstFinger + int(finger - fingerIds.begin()), phase, position, Vec2(0)});
    if (event.type == SDL_FINGERUP) *finger = kUnused;
}

void Window::HandleGamepad(const SDL_Event& event) {
    if (event.type == SDL_CONTROLLERDEVICEADDED) {
        SDL_GameControllerOpen(event.cdevice.which);
    } else if (event.type == SDL_CONTROLLERDEVICEREMOVED) {
        SDL_GameControllerClose(SDL_GameControllerFromInstanceID(event.cdevice.which));
    } else if (event.type == SDL_CONTROLLERAXISMOTION) {
        const float value = float(event.caxis.value) / 32767;
        if (event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTX) gamepadSticks[event.caxis.which].x = value;
        if (event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY) gamepadSticks[event.caxis.which].y = -value;
        UpdateGamepadAxes();
    } else {
        const bool isDown = event.type == SDL_CONTROLLERBUTTONDOWN;
        const uint8_t button = event.cbutton.button;
        for (const PadButton& known : kPadButtons) {
            if (known.button == button) translatedInput.gamepadButtons.push_back({known.name, isDown});
        }
        for (const DpadButton& dpadButton : kDpadButtons) {
            if (dpadButton.button == button) dpadDirection += isDown ? dpadButton.direction : -dpadButton.direction;
        }
        UpdateGamepadAxes();
        const bool isBackButton = button == SDL_CONTROLLER_BUTTON_BACK || button == SDL_CONTROLLER_BUTTON_START;
        if (isBackButton && isDown) translatedInput.isBackPressed = true;
    }
}

/// Adds up the input of all sticks and D-pads, so that an idle gamepad doesn't override the others.
void Window::UpdateGamepadAxes() {
    Vec2 push = dpadDirection;
    for (const auto& [pad, stick] : gamepadSticks) push += ApplyDeadZone(stick);
    translatedInput.gamepadAxes = {{"Horizontal", push.x}, {"Vertical", push.y}};
}

}  // namespace Corvane::Engine
