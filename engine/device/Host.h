#pragma once

#include <functional>
#include <optional>
#include <string>

#include "engine/base/Math.h"

struct SDL_Window;

/// What the game runs in: a system that gives it a window, or a page of a browser. Here is all that differs between
/// them and that SDL does not even out. Host.cpp is for a system, web/Host.cpp for a page.
namespace Corvane::Engine::Host {

/// Calls `turn` for each picture of the display, until it answers false. Does not return in a page, which lives on when
/// the game is over.
void Repeat(double period, std::function<bool()> turn);

/// True if workers go on while a frame runs. In a page they take turns with it.
bool HasThreads();

/// Seconds from one picture of the display to the next, where SDL does not know.
double RefreshPeriod();

/// The pixels that a window shows. In a page SDL counts whole units of its layout, and many phones have more pixels.
Vec2 PictureSize(SDL_Window* window);

/// What a phone's cut-outs cover of a picture of this size: left, bottom, right, top. None if nobody can tell.
std::optional<Vec4> Insets(Vec2 size);

/// The pixels of a DisplayPoint.
float PixelsPerPoint();

/// Tells of a text field on which a finger lies: some phones open their keyboard only while that is lifted, and ask
/// nobody. Say it for each picture until it has been lifted.
void OfferKeyboard(const Area& place, const std::string& text);
/// Opens the phone's keyboard for a text that stands at this place of the window, from its upper left. Say it for each
/// picture while somebody writes: both change.
void OpenKeyboard(const Area& place, const std::string& text);
void CloseKeyboard();

}  // namespace Corvane::Engine::Host
