#include "game/match/crew/GestureHint.h"

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<GestureHint> kGestureHint;
}

void GestureHint::Show(const HandGesture& gesture) {
    HideGestureHint();
    hand->Setup(gesture);
    displayTimer.Begin(GetWorld());
}

bool GestureHint::ShowGestureHint(bool isSwipe, Vec3 from, Vec3 to) {
    Show({.state = isSwipe ? HandState::Swipe : HandState::Tap, .from = from, .to = to});
    return true;
}

void GestureHint::HideGestureHint() {
    if (!displayTimer.IsRunning()) return;
    displayTimer.End(GetWorld(), DisplayTimer::WasInputPressedThisFrame(GetWorld()),
                     Format("gesture={0}", EnumName(hand->State())));
    hand->DisableHand();
}

/// Hides the hand while the match is paused. Returns false, because no pause window was shown.
bool GestureHint::OnPauseChanged(bool isPaused) {
    hand->SetPaused(isPaused);
    return false;
}

}  // namespace Corvane::KeldarFootball
