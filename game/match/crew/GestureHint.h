#pragma once

#include "game/control/widgets/TutorialHand.h"
#include "game/match/crew/DisplayTimer.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// The animated hand that demonstrates how to take set pieces with swipe controls, and how to save a penalty.
class GestureHint : public Component, public MatchCrew {
public:
    static void Describe(Type<GestureHint>& type) { type.Fields<&GestureHint::hand>(); }

    void Show(const HandGesture& gesture);

    bool ShowGestureHint(bool isSwipe, Vec3 from, Vec3 to) override;
    void HideGestureHint() override;
    bool OnPauseChanged(bool isPaused) override;

private:
    Ref<TutorialHand> hand;
    DisplayTimer displayTimer{"hand"};
};

}  // namespace Corvane::KeldarFootball
