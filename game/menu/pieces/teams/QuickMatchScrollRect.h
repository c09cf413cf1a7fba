#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A list that can scroll to an item with an animation. Dragging the list stops the animation.
class QuickMatchScrollRect : public ScrollView {
public:
    static void Describe(Type<QuickMatchScrollRect>& type) { type.Base<ScrollView>(); }
    /// Scrolls just far enough to make an item completely visible.
    void ScrollToView(const Object& item);

    void OnBeginDrag(const PointerEvent& event) override;
    void LateUpdate() override;

private:
    struct ScrollAnimation {
        float from = 0, to = 0;  ///< vertical scroll positions
        float progress = 1;
    } scrollAnimation;
};

}  // namespace Corvane::KeldarFootball
