#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// Functions that detect layout problems on the current screen.

/// Returns the size of a text at its minimum font size, relative to the available space. If the result is greater than
/// 1, the text is truncated.
float RelativeTextSize(const Text& text);

/// Returns how many layout units a text is smaller than the readable minimum of 27.5 (1.7 mm on a 6.1-inch phone). The
/// result is 0 or negative if the text is large enough.
float FontSizeDeficit(const Text& text);

/// Returns the number of < > { } characters in a displayed text. They are left over from unknown tags or unfilled
/// placeholders. Plain text, such as a name typed by a player, isn't checked.
int CountUnfilledPlaceholders(const Text& text);

/// Returns how many layout units a control extends into a phone's unsafe area (camera cutout, rounded corners and
/// system bars). Returns 0 if the control fills the screen or can be scrolled into view.
float UnitsOutsideSafeArea(const Control& control);

/// Returns the object that covers the centre of a control and receives its touches, or nullptr. Controls that are
/// disabled or behind a full-screen dialog aren't checked.
const Object* FindCoveringObject(const Control& control);

/// A visible graphic, and the control that covers it.
struct CoveredGraphic {
    const Graphic* graphic;
    const Control* control;
};
/// Returns all texts, images and gauges that are partly or fully covered by a control. The panel on which the control
/// lies, and everything behind it, is ignored.
std::vector<CoveredGraphic> FindCoveredGraphics(World& world);

/// Returns the topmost object that fills the whole screen and receives touches, or nullptr.
const Object* FindFullScreenObject(World& world);

}  // namespace Corvane::KeldarFootball
