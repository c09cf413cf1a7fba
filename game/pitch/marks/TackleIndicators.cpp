#include "game/pitch/marks/TackleIndicators.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<TackleIndicators> kTackleIndicators;
}

void TackleIndicators::Describe(Type<TackleIndicators>& type) {
    type.Fields<&TackleIndicators::tackler, &TackleIndicators::tacklee>();
}

void TackleIndicators::Show(Object* indicator, Object* other, bool on) {
    if (indicator) indicator->SetActive(on);
    if (other && on) other->SetActive(false);
}

void TackleIndicators::Hide() {
    SetIsTackler(false);
    SetIsTacklee(false);
}

}  // namespace Corvane::KeldarFootball
