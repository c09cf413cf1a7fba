#include "game/control/touch/PressAction.h"

#include <algorithm>

namespace Corvane::KeldarFootball {

PressActions PressActionsFor(BallPossession ball, bool isInFrontOfGoal) {
    using enum PressAction;
    static constexpr struct {
        BallPossession ball;
        PressAction pass, shoot, shootFromAfar, special, slide;
    } kRows[] = {
        // clang-format off
        //                    Pass        Shoot       from afar   Special  Slide
        {BallPossession::Mine,        Kick,       Kick,       Kick,       Trick,   Kick},
        {BallPossession::JustFetched, Kick,       Kick,       HeldKick,   Trick,   Kick},
        {BallPossession::JustWon,     Kick,       HeldKick,   Run,        Run,     Kick},
        {BallPossession::Leaving,     Kick,       FirstTouch, FirstTouch, Run,     Kick},
        {BallPossession::Coming,      FirstTouch, FirstTouch, FirstTouch, Run,     FirstTouch},
        {BallPossession::Loose,       FirstTouch, FirstTouch, Run,        Run,     FirstTouch},
        {BallPossession::Stopped,     FirstTouch, Run,        Run,        Run,     FirstTouch},
        {BallPossession::Unaimed,     LateKick,   FirstTouch, FirstTouch, Run,     LateKick},
        {BallPossession::Theirs,      Switch,     Run,        Run,        Slide,   Slide},
        {BallPossession::JustLost,    Nothing,    Run,        Run,        Run,     Nothing},
        // clang-format on
    };
    const auto& now = *std::ranges::find(kRows, ball, [](const auto& row) { return row.ball; });
    return {now.pass, isInFrontOfGoal ? now.shoot : now.shootFromAfar, now.special, now.slide};
}

}  // namespace Corvane::KeldarFootball
