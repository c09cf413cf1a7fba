#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// Functions that detect layout problems on the current screen.

/// The size of a text at its smallest allowed font size, relative to the available space. Up to 1, the text fits.
/// Truncated text doesn't fit.
float RelativeTextSize(const Text& text);

/// By how many layout units a text is below the readable minimum of 27.5, which is 1.7 mm on a 6.1-inch phone.
float UnitsTooSmall(const Text& text);

/// The number of < > { } that a text shows: unknown tags and unfilled placeholders. Names that players typed may
/// contain them.
int CountUnfilledPlaceholders(const Text& text);

/// By how many layout units a control extends under a phone's camera, corners or bars. 0 if the control fills the
/// screen, or can be scrolled into view.
float UnitsOutsideSafeArea(const Control& control);

/// The object that receives touches in the middle of a control instead of the control. nullptr if the control is free,
/// can't be used, or lies below another dialog. Dialogs are recognised by an object that fills the whole screen.
const Object* FindCover(const Control& control);

/// A visible graphic that a control covers.
struct CoveredGraphic {
    const Graphic* graphic;
    const Control* control;
};
/// All texts, images and gauges that a control covers at least partly. Graphics below the control's background don't
/// count. The background is the next graphic under the control that is larger on all sides.
std::vector<CoveredGraphic> FindCoveredGraphics(World& world);

/// The topmost object that fills the whole screen and catches touches, or nullptr.
const Object* FindFullScreenObject(World& world);

}  // namespace Corvane::KeldarFootball
