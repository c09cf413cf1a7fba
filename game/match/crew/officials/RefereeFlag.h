#pragma once

#include "engine/draw/Models.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// An assistant referee's flag: a skinned mesh that is bound to the bone of one hand.
class RefereeFlag : public Component {
public:
    static void Describe(Type<RefereeFlag>&) {}
    void SetHand(Bone hand);
    void OnStart() override { SetHand(Bone::RightHand); }
};

}  // namespace Corvane::KeldarFootball
