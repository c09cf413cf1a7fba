#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A list that can scroll to an item by itself. A drag interrupts that.
class QuickMatchScrollRect : public ScrollView {
public:
    static void Describe(Type<QuickMatchScrollRect>& type) { type.Base<ScrollView>(); }
    /// Scrolls just far enough to make the item visible.
    void ScrollToView(const Object& thing);

    void OnBeginDrag(const PointerEvent& event) override;
    void LateStep() override;

private:
    struct Way {
        float from = 0, to = 0;  ///< vertical scroll positions
        float share = 1;
    } way;
};

}  // namespace Corvane::KeldarFootball
