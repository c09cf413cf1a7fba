#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The eye of open play: as far from the ball wherever that goes, but never over a goal or among the near crowd.
class PlayCamera : public Component {
public:
    static void Describe(Type<PlayCamera>& type);

    /// Goes after the ball; to be called once a frame.
    void Follow(Vec3 ball);
    /// Is there at once.
    void JumpTo(Vec3 ball);

private:
    Vec3 PlaceFor(Vec3 ball) const;

    Vec3 fromBall{0, 24, -46};
    float down = 28;                        ///< degrees
    float farthestX = 80;                   ///< of what it looks at
    float nearestZ = -90, farthestZ = -30;  ///< of its own place
    float haste = 3;
};

}  // namespace Corvane::KeldarFootball
