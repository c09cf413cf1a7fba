#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"

struct SDL_Window;

/// Platform-specific functions that SDL doesn't provide. They are implemented by web/Host.cpp for the web build, and by
/// Host.cpp for all other platforms.
namespace Corvane::Engine::Host {

/// Calls `iterate` once per display refresh until it returns false. `period` is the time between two refreshes, in
/// seconds. In the web build, this function never returns, because the browser controls the main loop.
void RunMainLoop(double period, std::function<bool()> iterate);

/// Whether worker threads run in parallel with the main thread. If not (in the web build), the main thread runs their
/// jobs between frames.
bool HasThreads();

/// The time between two display refreshes in seconds. Only used if SDL can't determine it.
double RefreshPeriod();

/// The size of a window's drawable area in pixels. Needed because SDL returns CSS pixels in the web build, and many
/// phones have more physical pixels than that.
Vec2 DrawableSize(SDL_Window* window);

/// The safe area insets of the screen in pixels (left, bottom, right, top), or nullopt if they are unknown. `size` is
/// the size of the window in pixels.
std::optional<Vec4> SafeAreaInsets(Vec2 size);

/// The number of pixels per point (about 1/6 mm), the unit in which phones measure touch targets. 0 if unknown.
float PixelsPerPoint();

/// Call every frame while a text field is being touched, so that the on-screen keyboard can open. Some mobile browsers
/// only open it while they handle the end of a touch, and OpenKeyboard is called later than that.
void PrepareKeyboard(const Rect& fieldArea, const std::string& text);
/// Opens the on-screen keyboard for a text field. `fieldArea` is relative to the window's upper left corner. Call every
/// frame while text is being entered, because both arguments can change.
void OpenKeyboard(const Rect& fieldArea, const std::string& text);
void CloseKeyboard();

}  // namespace Corvane::Engine::Host
