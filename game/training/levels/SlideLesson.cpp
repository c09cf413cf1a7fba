#include "game/training/levels/SlideLesson.h"

#include "game/foundation/basics/Core.h"
#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

bool SlideLesson::WouldWinBall() const {
    const Vec3 dribblerPosition = dribbler.Position() + dribbler.FocusOffsetByTime(defender.SlideAnimTime());
    const Vec3 defenderPosition = defender.Position() + defender.FocusOffsetByDistance(defender.SlideAnimDistance());
    return glm::distance(dribblerPosition, defenderPosition) < Core::SlideDist - 1;
}

HandGesture SlideLesson::SwipeGesture() const {
    constexpr float kExtraLength = 5;
    const Vec3 from = defender.Position(), to = dribbler.Position(), extension = Normalized(to - from) * kExtraLength;
    return {.state = HandState::Swipe, .from = from - extension, .to = to + extension};
}

}  // namespace Corvane::KeldarFootball
