#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/widgets/Sparks.h"

namespace Corvane::KeldarFootball {

/// A progress bar that fills gradually, with sparks at its end.
class FillingBar : public Component {
public:
    static void Describe(Type<FillingBar>& type);

    /// Sets the progress immediately, without an animation. `share` is 0 to 1.
    void Set(float share);
    /// Fills the bar at a constant rate, within 1 / `speed` seconds.
    void FillTo(float share, float speed);
    float Progress() const { return progress; }
    bool IsFilling() const { return timer < 1; }
    Event<> filled;

    void Update() override;

private:
    void Show(float share);

    Ref<Object> fill;  ///< stretched to show the progress
    Ref<Sparks> sparks;
    float progress = 0, from = 0, to = 0, speed = 1;
    float timer = 1;  // animation progress, 0 to 1
};

}  // namespace Corvane::KeldarFootball
