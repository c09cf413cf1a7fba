#include "game/match/crew/DrillHand.h"

#include "engine/base/Format.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DrillHand> kDrillHand;
}

void DrillHand::Show(const HandGesture& gesture) {
    HideHand();
    hand->Setup(gesture);
    displayTimer.Begin(GetWorld());
}

bool DrillHand::ShowHand(bool isSwipe, Vec3 from, Vec3 to) {
    Show({.state = isSwipe ? HandState::Swipe : HandState::Tap, .from = from, .to = to});
    return true;
}

void DrillHand::HideHand() {
    if (!displayTimer.IsVisible()) return;
    displayTimer.End(GetWorld(), DisplayTimer::WasPressedThisFrame(GetWorld()),
                     Format("gesture={0}", EnumName(hand->State())));
    hand->DisableHand();
}

/// Hides the hand during a pause. Always returns false, because the hand isn't a pause window.
bool DrillHand::OnPauseChanged(bool isPaused) {
    hand->SetPaused(isPaused);
    return false;
}

}  // namespace Corvane::KeldarFootball
