#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/pitch/stadium/Stadium.h"
#include "game/pitch/team/Team.h"

namespace Corvane::KeldarFootball {

/// The spot where a scorer celebrates. It is near the corner flag at the opponents' end, on the scorer's side of the
/// pitch.
inline Vec3 ScorerCelebrationSpot(const SoccerPlayer& scorer) {
    const FieldSide goal = Opposite(scorer.ParentTeam()->fieldSide);
    const Vec3 spot = Flat(Stadium::Instance()->CelebrationSpot(goal)->Position());
    return spot * Vec3(1, 1, scorer.Position().z * spot.z < 0 ? -1 : 1);
}

}  // namespace Corvane::KeldarFootball
