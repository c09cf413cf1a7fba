#include "game/training/levels/SlideLesson.h"

#include "game/foundation/basics/Core.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

bool SlideLesson::WouldWin() const {
    const Vec3 his = dribbler.Position() + dribbler.FocusOffsetByTime(defender.SlideAnimTime());
    const Vec3 mine = defender.Position() + defender.FocusOffsetByDistance(defender.SlideAnimDistance());
    return glm::distance(his, mine) < Core::SlideDist - 1;
}

HandGesture SlideLesson::Swipe() const {
    constexpr float kBeyond = 5;
    const Vec3 from = defender.Position(), to = dribbler.Position(), beyond = Normalized(to - from) * kBeyond;
    return {.state = HandState::Swipe, .from = from - beyond, .to = to + beyond};
}

}  // namespace Corvane::KeldarFootball
