#include "game/control/touch/PressAction.h"

#include <algorithm>

namespace Corvane::KeldarFootball {

ButtonActions ButtonActionsFor(BallPossession ball, bool isInFrontOfGoal) {
    using enum PressAction;
    static constexpr struct {
        BallPossession ball;
        PressAction pass, shoot, shootFromAfar, special, slide;
    } kRows[] = {
        // clang-format off
        //                              Pass          Shoot       from afar   Special   Slide
        {BallPossession::Mine,          Kick,         Kick,       Kick,       Trick,    Kick},
        {BallPossession::JustFetched,   Kick,         Kick,       HeldKick,   Trick,    Kick},
        {BallPossession::JustWon,       Kick,         HeldKick,   HoldOnly,   HoldOnly, Kick},
        {BallPossession::AboutToPass,   Kick,         FirstTouch, FirstTouch, HoldOnly, Kick},
        {BallPossession::Incoming,      FirstTouch,   FirstTouch, FirstTouch, HoldOnly, FirstTouch},
        {BallPossession::Loose,         FirstTouch,   FirstTouch, HoldOnly,   HoldOnly, FirstTouch},
        {BallPossession::JustDeflected, FirstTouch,   HoldOnly,   HoldOnly,   HoldOnly, FirstTouch},
        {BallPossession::WithoutStick,  LateKick,     FirstTouch, FirstTouch, HoldOnly, LateKick},
        {BallPossession::Theirs,        SwitchPlayer, HoldOnly,   HoldOnly,   Slide,    Slide},
        {BallPossession::JustLost,      None,         HoldOnly,   HoldOnly,   HoldOnly, None},
        // clang-format on
    };
    const auto& now = *std::ranges::find(kRows, ball, [](const auto& row) { return row.ball; });
    return {now.pass, isInFrontOfGoal ? now.shoot : now.shootFromAfar, now.special, now.slide};
}

}  // namespace Corvane::KeldarFootball
