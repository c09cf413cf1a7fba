#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"

struct SDL_Window;

/// Platform-specific functions that SDL doesn't provide. They are implemented by web/Host.cpp for the web build, and by
/// Host.cpp for all other platforms.
namespace Corvane::Engine::Host {

/// Calls `iterate` on each display refresh until it returns false. In the web build, this function never returns,
/// because the page outlives the game.
void RunMainLoop(double period, std::function<bool()> iterate);

/// Returns whether worker threads run in parallel with the main thread. In the web build, their jobs run between frames
/// instead.
bool HasThreads();

/// Returns the time between two display refreshes in seconds. Only used if SDL can't determine it.
double RefreshPeriod();

/// Returns the size of a window's drawable area in pixels. Needed because SDL returns CSS pixels in the web build, and
/// many phones have more physical pixels than that.
Vec2 DrawableSize(SDL_Window* window);

/// Returns the safe area insets of the screen in pixels (left, bottom, right, top), or nullopt if they are unknown.
/// `size` is the size of the window in pixels.
std::optional<Vec4> SafeAreaInsets(Vec2 size);

/// Returns the number of pixels per point, or 0 if unknown. Phones measure touch targets in points, which are about 1/6
/// mm.
float PixelsPerPoint();

/// Allows the on-screen keyboard to open when a text field is tapped. Some phones only open it while the finger is
/// being lifted, which is before OpenKeyboard is called. Call every frame while the field is being touched.
void PrepareKeyboard(const Area& fieldArea, const std::string& text);
/// Opens the on-screen keyboard for a text field. `fieldArea` is relative to the window's upper left corner. Call every
/// frame while text is being entered, because both arguments can change.
void OpenKeyboard(const Area& fieldArea, const std::string& text);
void CloseKeyboard();

}  // namespace Corvane::Engine::Host
