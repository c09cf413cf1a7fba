#pragma once

#include "game/control/widgets/TutorialHand.h"
#include "game/match/crew/DisplayTimer.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// The animated hand that demonstrates swipes and taps in the practice shoot-out.
class ShootoutTutorialHand : public Component, public MatchCrew {
public:
    static void Describe(Type<ShootoutTutorialHand>& type) { type.Fields<&ShootoutTutorialHand::hand>(); }

    void Show(const HandGesture& gesture);

    bool ShowGestureHint(bool isSwipe, Vec3 from, Vec3 to) override;
    void HideGestureHint() override;
    bool OnPauseChanged(bool isPaused) override;

private:
    Ref<TutorialHand> hand;
    DisplayTimer displayTimer{"hand"};
};

}  // namespace Corvane::KeldarFootball
