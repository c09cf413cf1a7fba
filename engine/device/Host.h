#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"

struct SDL_Window;

/// The platform that the game runs on. Covers the differences that SDL doesn't hide: in Host.cpp for operating systems,
/// in web/Host.cpp for the web build.
namespace Corvane::Engine::Host {

/// Calls `iterate` for each refresh of the display until it returns false. Never returns in the web build, where the
/// page outlives the game.
void RunMainLoop(double period, std::function<bool()> iterate);

/// True if workers run in parallel with frames. In the web build, they run between frames.
bool HasThreads();

/// Seconds between two refreshes of the display, in case SDL doesn't know.
double RefreshPeriod();

/// The size of a window's image in pixels. In the web build, SDL returns CSS pixels, but many phones have more physical
/// ones.
Vec2 DrawableSize(SDL_Window* window);

/// The margins of an image of this size that display cutouts cover, in pixels: left, bottom, right, top. Empty if
/// unknown.
std::optional<Vec4> SafeAreaInsets(Vec2 size);

/// Pixels per point; see DisplayPoint.
float PixelsPerPoint();

/// Announces a text field under a finger. Some phones only open their keyboard while the finger is being lifted, which
/// is before OpenKeyboard is called. Call this every frame until then.
void PrepareKeyboard(const Area& fieldArea, const std::string& text);
/// Opens the phone's keyboard for a text field. `fieldArea` is relative to the window's upper left corner. Call this
/// every frame during text input, because both arguments change.
void OpenKeyboard(const Area& fieldArea, const std::string& text);
void CloseKeyboard();

}  // namespace Corvane::Engine::Host
