#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"

struct SDL_Window;

/// The platform that the game runs on. Covers all differences that SDL doesn't hide: Host.cpp for operating systems,
/// web/Host.cpp for the web build.
namespace Corvane::Engine::Host {

/// Calls `turn` for each refresh of the display until it returns false. Never returns in the web build, where the page
/// outlives the game.
void Repeat(double period, std::function<bool()> turn);

/// True if workers run in parallel with frames. In the web build they take turns.
bool HasThreads();

/// Seconds between two refreshes of the display, for when SDL doesn't know.
double RefreshPeriod();

/// The size of a window in pixels. In the web build, SDL returns CSS pixels, but many phones have more physical ones.
Vec2 PictureSize(SDL_Window* window);

/// What display cutouts cover of an image of this size, in pixels: left, bottom, right, top. Empty if unknown.
std::optional<Vec4> Insets(Vec2 size);

/// Pixels per point; see DisplayPoint.
float PixelsPerPoint();

/// Announces a text field under a finger. Some phones only open their keyboard when the finger is lifted, which is
/// before OpenKeyboard is called. Call this every frame until then.
void OfferKeyboard(const Area& place, const std::string& text);
/// Opens the phone's keyboard for a text at this position from the window's upper left corner. Call this every frame
/// during text input, because both arguments change.
void OpenKeyboard(const Area& place, const std::string& text);
void CloseKeyboard();

}  // namespace Corvane::Engine::Host
