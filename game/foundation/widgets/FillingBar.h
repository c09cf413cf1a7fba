#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/widgets/Sparks.h"

namespace Corvane::KeldarFootball {

/// A progress bar that fills gradually, with sparks at its end.
class FillingBar : public Component {
public:
    static void Describe(Type<FillingBar>& type);

    /// Sets the bar at once. `share` is 0 to 1.
    void Set(float share);
    /// Fills the bar at a constant rate: in one second at `speed` 1, in half a second at 2.
    void FillTo(float share, float speed);
    float Progress() const { return progress; }
    bool IsFilling() const { return timer < 1; }
    Event<> filled;

    void Update() override;

private:
    void Show(float share);

    Ref<Object> fill;  ///< stretches with the bar
    Ref<Sparks> sparks;
    float progress = 0, from = 0, to = 0, speed = 1;
    float timer = 1;  // progress from 0 to 1
};

}  // namespace Corvane::KeldarFootball
