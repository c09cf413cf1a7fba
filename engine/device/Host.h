#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"

struct SDL_Window;

/// The platform that the game runs on. These functions cover platform differences that SDL doesn't hide. Host.cpp
/// implements them for operating systems, and web/Host.cpp for the web build.
namespace Corvane::Engine::Host {

/// Calls `iterate` on each display refresh until it returns false. In the web build, this function never returns,
/// because the page outlives the game.
void RunMainLoop(double period, std::function<bool()> iterate);

/// True if worker threads run in parallel with frames. In the web build, jobs run between frames.
bool HasThreads();

/// Seconds between two display refreshes. Only used if SDL can't determine it.
double RefreshPeriod();

/// The size of a window's drawable area in pixels. In the web build, SDL returns CSS pixels, but many phones have more
/// physical pixels than that.
Vec2 DrawableSize(SDL_Window* window);

/// The margins that display cutouts cover in an image of this size, in pixels: left, bottom, right, top. Empty if
/// unknown.
std::optional<Vec4> SafeAreaInsets(Vec2 size);

/// The number of pixels per display point, or 0 if unknown. Phones measure touch targets in points, which are about 1/6
/// mm.
float PixelsPerPoint();

/// Prepares the keyboard for a text field that is being touched. Some phones only open their keyboard while the finger
/// is being lifted, which is before OpenKeyboard is called. Call this every frame until then.
void PrepareKeyboard(const Area& fieldArea, const std::string& text);
/// Opens the phone's keyboard for a text field. `fieldArea` is relative to the window's upper left corner. Call this
/// every frame during text input, because both arguments can change.
void OpenKeyboard(const Area& fieldArea, const std::string& text);
void CloseKeyboard();

}  // namespace Corvane::Engine::Host
