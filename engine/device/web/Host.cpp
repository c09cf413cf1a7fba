#include "engine/device/Host.h"

#include <SDL.h>
#include <emscripten.h>
#include <emscripten/html5.h>

// Each of these calls a function of the page; see web/page/phone.js and keyboard.js.
// clang-format off
EM_JS_DEPS(host, "$GL");
EM_JS(double, PageRefreshPeriod, (), { return Module.page.refreshPeriod(); });
EM_JS(void, PageKeepAwake, (bool isAwake), { Module.page.keepAwake(!!isAwake); });
EM_JS(void, PageInsets, (float* sides, float width, float height), {
    HEAPF32.set(Module.page.insets(width, height), sides >> 2);
});
EM_JS(double, PagePixelsPerPoint, (), { return Module.page.pixelsPerPoint(); });
EM_JS(void, PagePlaceKeyboard, (bool isOpen, float x, float y, float width, float height, const char* text), {
    Module.page.placeKeyboard(!!isOpen, x, y, width, height, UTF8ToString(text));
});
EM_JS(void, PageCloseKeyboard, (), { Module.page.closeKeyboard(); });
EM_JS(void, PageEnded, (), { Module.page.ended(); });
EM_JS(double, PageEventAge, (), { return window.event ? performance.now() - window.event.timeStamp : 0; });
/// Resets the WebGL state after a context loss. Clears the ids of all GPU resources, which no longer exist, and
/// requests the extensions again.
EM_JS(void, ResetResources, (), {
    for (const names of [GL.buffers, GL.programs, GL.framebuffers, GL.renderbuffers, GL.textures, GL.shaders, GL.vaos]) {
        names.fill(null);
    }
    GL.currentContext.initExtensionsDone = false;
    GL.initExtensions();
});
// clang-format on

namespace Corvane::Engine {

namespace {

constexpr const char* kCanvas = "#canvas";
std::function<bool()> iteration;
bool isContextLost = false;

/// Keeps the phone's screen on while the game has disabled the screen saver. In a browser, SDL only stores this
/// setting, so it has to be passed on to the page.
void KeepAwake() {
    static bool isAwake = false;
    const bool shouldBeAwake = !SDL_IsScreenSaverEnabled();
    if (std::exchange(isAwake, shouldBeAwake) != shouldBeAwake) PageKeepAwake(shouldBeAwake);
}

/// Whether the WebGL context still exists. Also queries the browser directly, because the event for a lost context
/// arrives late, and drawing without a context could freeze the game permanently.
bool CanDraw() { return !isContextLost && !emscripten_is_webgl_context_lost(emscripten_webgl_get_current_context()); }

void RunIteration() {
    KeepAwake();
    if (!CanDraw() || iteration()) return;
    emscripten_cancel_main_loop();
    PageEnded();
}

/// Runs one more iteration of the main loop when the page is hidden. A hidden page gets no more frames, so this is the
/// last chance to save the player's data.
bool OnVisibilityChange(int, const EmscriptenVisibilityChangeEvent* event, void*) {
    if (event->hidden) iteration();
    return false;
}

/// Corrects the timestamp of a touch event. SDL uses the time at which the event was handled, which is too late if the
/// page is busy.
int CorrectTimestamp(void*, SDL_Event* event) {
    constexpr double kMaxDelay = 1000;
    event->common.timestamp -= uint32_t(std::clamp(PageEventAge(), 0.0, kMaxDelay));
    return 0;
}

bool OnContextLost(int, const void*, void*) {
    return isContextLost = true;  // returning true makes the browser restore the context
}

bool OnContextRestored(int, const void*, void*) {
    ResetResources();
    isContextLost = false;
    SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
    return SDL_PushEvent(&event) > 0;
}

}  // namespace

void Host::RunMainLoop(double, std::function<bool()> iterate) {
    iteration = std::move(iterate);
    SDL_AddEventWatch(CorrectTimestamp, nullptr);
    emscripten_set_visibilitychange_callback(nullptr, false, OnVisibilityChange);
    // Remove SDL's handler, which would end the game when the player tries to leave the page, even if they decide to
    // stay.
    emscripten_set_beforeunload_callback(nullptr, nullptr);
    emscripten_set_webglcontextlost_callback(kCanvas, nullptr, false, OnContextLost);
    emscripten_set_webglcontextrestored_callback(kCanvas, nullptr, false, OnContextRestored);
    emscripten_set_main_loop(RunIteration, 0, true);
}

bool Host::HasThreads() { return false; }
double Host::RefreshPeriod() { return PageRefreshPeriod(); }

Vec2 Host::DrawableSize(SDL_Window*) {
    int width = 0, height = 0;
    emscripten_get_canvas_element_size(kCanvas, &width, &height);
    return {width, height};
}

std::optional<Vec4> Host::SafeAreaInsets(Vec2 size) {
    Vec4 sides(0);
    PageInsets(&sides.x, size.x, size.y);
    return sides;
}

float Host::PixelsPerPoint() { return float(PagePixelsPerPoint()); }

void Host::PrepareKeyboard(const Rect& fieldArea, const std::string& text) {
    PagePlaceKeyboard(false, fieldArea.min.x, fieldArea.min.y, fieldArea.size.x, fieldArea.size.y, text.c_str());
}

void Host::OpenKeyboard(const Rect& fieldArea, const std::string& text) {
    SDL_StartTextInput();
    PagePlaceKeyboard(true, fieldArea.min.x, fieldArea.min.y, fieldArea.size.x, fieldArea.size.y, text.c_str());
}

void Host::CloseKeyboard() {
    SDL_StopTextInput();
    PageCloseKeyboard();
}

}  // namespace Corvane::Engine
