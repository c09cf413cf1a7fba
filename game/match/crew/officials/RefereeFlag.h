#pragma once

#include "engine/draw/Models.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// An assistant's flag. It is a skinned mesh on a child model, bound to the bone of one hand, so it follows his body
/// without an update of its own.
class RefereeFlag : public Component {
public:
    static void Describe(Type<RefereeFlag>&) {}
    void SetHand(Bone hand);
    void OnStart() override { SetHand(Bone::RightHand); }
};

}  // namespace Corvane::KeldarFootball
