#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/widgets/Sparks.h"

namespace Corvane::KeldarFootball {

/// A progress bar that fills gradually, with sparks at the end of the filled part.
class ProgressBar : public Component {
public:
    static void Describe(Type<ProgressBar>& type);

    /// Sets the progress, from 0 to 1, without animation.
    void SetProgress(float fraction);
    /// Animates the bar from its current progress to `fraction`. The animation is linear and takes 1 / `speed` seconds.
    void AnimateTo(float fraction, float speed);
    float Progress() const { return progress; }
    bool IsAnimating() const { return animationProgress < 1; }
    Event<> AnimationFinished;

    void Update() override;

private:
    void DisplayProgress(float fraction);

    Ref<Object> fill;  ///< stretched to show the progress
    Ref<Sparks> sparks;
    float progress = 0, startProgress = 0, targetProgress = 0, speed = 1;
    float animationProgress = 1;  // animation progress, 0 to 1
};

}  // namespace Corvane::KeldarFootball
