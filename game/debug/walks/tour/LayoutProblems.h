#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

// Functions that detect layout problems on the current screen.

/// The size of a text at its smallest allowed font size, relative to the available space. Values up to 1 mean that the
/// text fits without being truncated.
float RelativeTextSize(const Text& text);

/// By how many layout units a text is smaller than the readable minimum of 27.5, which is 1.7 mm on a 6.1-inch phone. 0
/// or less if the text is large enough.
float FontSizeDeficit(const Text& text);

/// The number of < > { } characters that a text displays. They are left over from unknown tags and unfilled
/// placeholders. Plain text, such as a name typed by a player, isn't checked.
int CountUnfilledPlaceholders(const Text& text);

/// By how many layout units a control extends under a phone's camera, rounded corners or system bars. 0 if the control
/// fills the screen, or can be scrolled into view.
float UnitsOutsideSafeArea(const Control& control);

/// The object that covers the middle of a control and receives its touches, or nullptr if there is none. Controls that
/// are disabled or lie below another dialog aren't checked. An object that fills the whole screen counts as a dialog.
const Object* FindCoveringObject(const Control& control);

/// A visible graphic, and the control that covers it.
struct CoveredGraphic {
    const Graphic* graphic;
    const Control* control;
};
/// All texts, images and gauges that are at least partly covered by a control. Ignores graphics behind the panel on
/// which the control lies. That panel is the next graphic below the control that is larger on all sides.
std::vector<CoveredGraphic> FindCoveredGraphics(World& world);

/// The topmost object that fills the whole screen and receives touches, or nullptr.
const Object* FindFullScreenObject(World& world);

}  // namespace Corvane::KeldarFootball
