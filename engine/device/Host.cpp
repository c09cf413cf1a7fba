#include "engine/device/Host.h"

#include <chrono>
#include <thread>
#include <utility>

#include <SDL.h>

#include "engine/base/Clock.h"
#include "engine/device/LoopPacer.h"

namespace Corvane::Engine {

void Host::RunMainLoop(double period, std::function<bool()> iterate) {
    using Seconds = std::chrono::duration<double>;
    const auto startTime = std::chrono::steady_clock::now();
    const auto now = [startTime] { return Seconds(std::chrono::steady_clock::now() - startTime).count(); };
    for (LoopPacer pacer(period, now()); iterate();)
        std::this_thread::sleep_for(Seconds(pacer.NextIterationTime(now()) - now()));
}

bool Host::HasThreads() { return true; }
double Host::RefreshPeriod() { return Clock::kFrameTime; }
std::optional<Vec4> Host::SafeAreaInsets(Vec2) { return std::nullopt; }
float Host::PixelsPerPoint() { return 0; }

Vec2 Host::DrawableSize(SDL_Window* window) {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    return {width, height};
}

void Host::PrepareKeyboard(const Rect&, const std::string&) {}
void Host::OpenKeyboard(const Rect& fieldArea, const std::string&) {
    static Rect lastArea;
    if (SDL_IsTextInputActive() && std::exchange(lastArea, fieldArea) == fieldArea) return;
    const SDL_Rect rect{int(fieldArea.min.x), int(fieldArea.min.y), int(fieldArea.size.x), int(fieldArea.size.y)};
    SDL_SetTextInputRect(&rect);
    SDL_StartTextInput();
}
void Host::CloseKeyboard() { SDL_StopTextInput(); }

}  // namespace Corvane::Engine
