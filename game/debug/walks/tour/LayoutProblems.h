#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// Functions that detect layout problems on the current screen.

/// The size of a text at its smallest allowed font size, relative to the available space. The text fits if this is at
/// most 1. Truncated text doesn't fit.
float RelativeTextSize(const Text& text);

/// By how many layout units the size of a text falls short of the readable minimum of 27.5, which is 1.7 mm on a
/// 6.1-inch phone.
float UnitsTooSmall(const Text& text);

/// The number of < > { } characters that a text displays, which are left over from unknown tags and unfilled
/// placeholders. Plain text, such as a name typed by a player, may contain them.
int CountUnfilledPlaceholders(const Text& text);

/// By how many layout units a control extends under a phone's camera, rounded corners or system bars. 0 if the control
/// fills the screen, or can be scrolled into view.
float UnitsOutsideSafeArea(const Control& control);

/// The object that receives touches in the middle of a control instead of the control. nullptr if nothing covers the
/// control, or if it can't be used or lies below another dialog. Dialogs are recognised by an object that fills the
/// whole screen.
const Object* FindCover(const Control& control);

/// A visible graphic, and the control that covers it.
struct CoveredGraphic {
    const Graphic* graphic;
    const Control* control;
};
/// All texts, images and gauges that are at least partly covered by a control. Graphics below the control's background
/// are ignored. The background is the next graphic under the control that is larger on all sides.
std::vector<CoveredGraphic> FindCoveredGraphics(World& world);

/// The topmost object that fills the whole screen and receives touches, or nullptr.
const Object* FindFullScreenObject(World& world);

}  // namespace Corvane::KeldarFootball
