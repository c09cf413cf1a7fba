#include "engine/device/Host.h"

#include <SDL.h>
#include <emscripten.h>
#include <emscripten/html5.h>

// The page has a function for each of these; see web/page/phone.js and keyboard.js.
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
/// All GPU resources are lost, and their names are invalid. Extensions must be requested again.
EM_JS(void, BeginAnew, (), {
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
std::function<bool()> repeated;
bool isContextLost = false;

/// SDL only stores whether the screen may turn off, so the page has to be notified.
void KeepAwake() {
    static bool isAwake = false;
    const bool now = !SDL_IsScreenSaverEnabled();
    if (std::exchange(isAwake, now) != now) PageKeepAwake(now);
}

/// The browser reports a lost context with a delay. Drawing in the meantime could freeze the game for good.
bool CanDraw() { return !isContextLost && !emscripten_is_webgl_context_lost(emscripten_webgl_get_current_context()); }

void Turn() {
    KeepAwake();
    if (!CanDraw() || repeated()) return;
    emscripten_cancel_main_loop();
    PageEnded();
}

/// A hidden page gets no more frames, so events must be processed now to save the player's data.
bool HearHiding(int, const EmscriptenVisibilityChangeEvent* event, void*) {
    if (event->hidden) repeated();
    return false;
}

/// If the page is busy, touches arrive late, and SDL uses that time for the event. The browser has the right one.
int CorrectTime(void*, SDL_Event* event) {
    constexpr double kLongest = 1000;
    event->common.timestamp -= uint32_t(std::clamp(PageEventAge(), 0.0, kLongest));
    return 0;
}

bool LoseContext(int, const void*, void*) {
    return isContextLost = true;  // returning true makes the browser restore the context
}

bool TakeNewContext(int, const void*, void*) {
    BeginAnew();
    isContextLost = false;
    SDL_Event event{.type = SDL_RENDER_DEVICE_RESET};
    return SDL_PushEvent(&event) > 0;
}

}  // namespace

void Host::Repeat(double, std::function<bool()> turn) {
    repeated = std::move(turn);
    SDL_AddEventWatch(CorrectTime, nullptr);
    emscripten_set_visibilitychange_callback(nullptr, false, HearHiding);
    // Otherwise, SDL would end the game while the page may stay open.
    emscripten_set_beforeunload_callback(nullptr, nullptr);
    emscripten_set_webglcontextlost_callback(kCanvas, nullptr, false, LoseContext);
    emscripten_set_webglcontextrestored_callback(kCanvas, nullptr, false, TakeNewContext);
    emscripten_set_main_loop(Turn, 0, true);
}

bool Host::HasThreads() { return false; }
double Host::RefreshPeriod() { return PageRefreshPeriod(); }

Vec2 Host::PictureSize(SDL_Window*) {
    int width = 0, height = 0;
    emscripten_get_canvas_element_size(kCanvas, &width, &height);
    return {width, height};
}

std::optional<Vec4> Host::Insets(Vec2 size) {
    Vec4 sides(0);
    PageInsets(&sides.x, size.x, size.y);
    return sides;
}

float Host::PixelsPerPoint() { return float(PagePixelsPerPoint()); }

void Host::OfferKeyboard(const Area& place, const std::string& text) {
    PagePlaceKeyboard(false, place.min.x, place.min.y, place.size.x, place.size.y, text.c_str());
}

void Host::OpenKeyboard(const Area& place, const std::string& text) {
    SDL_StartTextInput();
    PagePlaceKeyboard(true, place.min.x, place.min.y, place.size.x, place.size.y, text.c_str());
}

void Host::CloseKeyboard() {
    SDL_StopTextInput();
    PageCloseKeyboard();
}

}  // namespace Corvane::Engine
