#include "game/foundation/widgets/FillingBar.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<FillingBar> kFillingBar;
}

void FillingBar::Describe(Type<FillingBar>& type) { type.Fields<&FillingBar::fill, &FillingBar::sparks>(); }

void FillingBar::Set(float share) {
    timer = 1;
    sparks->Stop();
    Show(share);
}

void FillingBar::FillTo(float share, float newSpeed) {
    from = progress, to = share, speed = newSpeed;
    timer = 0;
    sparks->Stream();
}

void FillingBar::Update() {
    if (!IsFilling()) return;
    timer = std::min(timer + GetWorld().clock.RealDelta() * speed, 1.0f);
    Show(timer == 1 ? to : std::lerp(from, to, timer));
    if (timer < 1) return;
    sparks->Stop();
    filled.Raise();
}

void FillingBar::Show(float share) {
    progress = Clamp01(share);
    fill->SetActive(progress > 0);
    fill->GetRect()->SetAnchors({0, 0}, {progress, 1});
    sparks->GetObject().GetRect()->SetAnchor({progress, 0.5f});
}

}  // namespace Corvane::KeldarFootball
