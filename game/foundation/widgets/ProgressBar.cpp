#include "game/foundation/widgets/ProgressBar.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<ProgressBar> kProgressBar;
}

void ProgressBar::Describe(Type<ProgressBar>& type) { type.Fields<&ProgressBar::fill, &ProgressBar::sparks>(); }

void ProgressBar::SetProgress(float fraction) {
    animationProgress = 1;
    sparks->Stop();
    DisplayProgress(fraction);
}

void ProgressBar::AnimateTo(float fraction, float newSpeed) {
    startProgress = progress, targetProgress = fraction, speed = newSpeed;
    animationProgress = 0;
    sparks->EmitContinuously();
}

void ProgressBar::Update() {
    if (!IsAnimating()) return;
    animationProgress = std::min(animationProgress + GetWorld().clock.RealDeltaTime() * speed, 1.0f);
    DisplayProgress(animationProgress == 1 ? targetProgress
                                           : std::lerp(startProgress, targetProgress, animationProgress));
    if (animationProgress < 1) return;
    sparks->Stop();
    AnimationFinished.Raise();
}

void ProgressBar::DisplayProgress(float fraction) {
    progress = Clamp01(fraction);
    fill->SetActive(progress > 0);
    fill->GetLayoutRect()->SetAnchors({0, 0}, {progress, 1});
    sparks->GetObject().GetLayoutRect()->SetAnchor({progress, 0.5f});
}

}  // namespace Corvane::KeldarFootball
