#include "game/foundation/widgets/FillingBar.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<FillingBar> kFillingBar;
}

void FillingBar::Describe(Type<FillingBar>& type) { type.Fields<&FillingBar::fill, &FillingBar::sparks>(); }

void FillingBar::SetProgress(float fraction) {
    animationProgress = 1;
    sparks->Stop();
    DisplayProgress(fraction);
}

void FillingBar::FillTo(float fraction, float newSpeed) {
    startProgress = progress, targetProgress = fraction, speed = newSpeed;
    animationProgress = 0;
    sparks->Stream();
}

void FillingBar::Update() {
    if (!IsFilling()) return;
    animationProgress = std::min(animationProgress + GetWorld().clock.RealDelta() * speed, 1.0f);
    DisplayProgress(animationProgress == 1 ? targetProgress
                                           : std::lerp(startProgress, targetProgress, animationProgress));
    if (animationProgress < 1) return;
    sparks->Stop();
    filled.Raise();
}

void FillingBar::DisplayProgress(float fraction) {
    progress = Clamp01(fraction);
    fill->SetActive(progress > 0);
    fill->GetRect()->SetAnchors({0, 0}, {progress, 1});
    sparks->GetObject().GetRect()->SetAnchor({progress, 0.5f});
}

}  // namespace Corvane::KeldarFootball
