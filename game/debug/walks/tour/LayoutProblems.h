#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// Functions that detect layout problems on the current screen.

/// The text's minimum font size, divided by the font size at which the text fits its rectangle. If the result is
/// greater than 1, the text is truncated.
float RelativeTextSize(const Text& text);

/// The number of layout units by which a text is too small to be read on a phone held at 30 cm, or on a tablet at 55
/// cm, whichever has the shape of the screen. Both need about 27 units. 0 or negative if the text is large enough.
float FontSizeDeficit(const Text& text);

/// The number of < > { } characters in a displayed text, which are left over from unknown tags or unfilled
/// placeholders. Always 0 for plain text, such as a name typed by a player.
int CountUnfilledPlaceholders(const Text& text);

/// How many layout units a control extends into a phone's unsafe area (camera cutout, rounded corners and system bars).
/// Returns 0 if the control fills the screen or can be scrolled into view.
float UnitsOutsideSafeArea(const Control& control);

/// The object that covers the centre of a control and receives its touches, or nullptr. Controls that are disabled or
/// behind a full-screen dialog aren't checked.
const Object* FindCoveringObject(const Control& control);

/// A visible graphic, and the control that covers it.
struct CoveredGraphic {
    const Graphic* graphic;
    const Control* control;
};
/// All texts, images and gauges that are partly or fully covered by a control. Ignores the panel on which the control
/// lies, and everything behind that panel.
std::vector<CoveredGraphic> FindCoveredGraphics(World& world);

/// The topmost object that fills the whole screen and receives touches, or nullptr.
const Object* FindFullScreenObject(World& world);

}  // namespace Corvane::KeldarFootball
