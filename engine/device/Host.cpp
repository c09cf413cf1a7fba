#include "engine/device/Host.h"

#include <chrono>
#include <thread>
#include <utility>

#include <SDL.h>

#include "engine/base/Clock.h"

namespace Corvane::Engine {

void Host::Repeat(double period, std::function<bool()> turn) {
    using Seconds = std::chrono::duration<double>;
    const auto now = [] { return std::chrono::steady_clock::now(); };
    for (auto began = now(); turn(); began = now()) {
        // If showing a picture does not wait for the display, wait here.
        const Seconds left = Seconds(period) - (now() - began);
        if (left.count() > period / 2) std::this_thread::sleep_for(left);
    }
}

bool Host::HasThreads() { return true; }
double Host::RefreshPeriod() { return Clock::kFrame; }
std::optional<Vec4> Host::Insets(Vec2) { return std::nullopt; }

void Host::OfferKeyboard(const Area&, const std::string&) {}
void Host::OpenKeyboard(const Area& place, const std::string&) {
    static Area known;
    if (SDL_IsTextInputActive() && std::exchange(known, place) == place) return;
    const SDL_Rect rect{int(place.min.x), int(place.min.y), int(place.size.x), int(place.size.y)};
    SDL_SetTextInputRect(&rect);
    SDL_StartTextInput();
}
void Host::CloseKeyboard() { SDL_StopTextInput(); }

}  // namespace Corvane::Engine
