#include "game/control/touch/PressMeaning.h"

#include <algorithm>

namespace Corvane::KeldarFootball {

PressMeanings MeaningsWhen(BallIs ball, bool isBeforeGoal) {
    using enum PressMeaning;
    static constexpr struct {
        BallIs ball;
        PressMeaning pass, shoot, shootFromAfar, special, slide;
    } kRows[] = {
        // clang-format off
        //                    Pass        Shoot       from afar   Special  Slide
        {BallIs::Mine,        Kick,       Kick,       Kick,       Trick,   Kick},
        {BallIs::JustFetched, Kick,       Kick,       HeldKick,   Trick,   Kick},
        {BallIs::JustWon,     Kick,       HeldKick,   Run,        Run,     Kick},
        {BallIs::Leaving,     Kick,       FirstTouch, FirstTouch, Run,     Kick},
        {BallIs::Coming,      FirstTouch, FirstTouch, FirstTouch, Run,     FirstTouch},
        {BallIs::Loose,       FirstTouch, FirstTouch, Run,        Run,     FirstTouch},
        {BallIs::Stopped,     FirstTouch, Run,        Run,        Run,     FirstTouch},
        {BallIs::Unaimed,     LateKick,   FirstTouch, FirstTouch, Run,     LateKick},
        {BallIs::Theirs,      Switch,     Run,        Run,        Slide,   Slide},
        {BallIs::JustLost,    Nothing,    Run,        Run,        Run,     Nothing},
        // clang-format on
    };
    const auto& now = *std::ranges::find(kRows, ball, [](const auto& row) { return row.ball; });
    return {now.pass, isBeforeGoal ? now.shoot : now.shootFromAfar, now.special, now.slide};
}

}  // namespace Corvane::KeldarFootball
