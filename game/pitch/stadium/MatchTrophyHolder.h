#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class BallController;

/// The pedestal beside the pitch, which holds the match ball or, in a final, the trophy.
class MatchTrophyHolder : public Component {
public:
    static void Describe(Type<MatchTrophyHolder>& type);
    void SetTrophy(Object& model, Vec3 localPosition);
    void SetBall(BallController* ball);
    /// Destroys the trophy.
    void Clear();

private:
    Ref<Object> trophyParent, ballParent, trophy;
};

}  // namespace Corvane::KeldarFootball
