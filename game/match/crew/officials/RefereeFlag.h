#pragma once

#include "engine/draw/Models.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The flag of an assistant, on a model of its own below his. It is a part of his body, so it costs nothing until
/// somebody sees it.
class RefereeFlag : public Component {
public:
    static void Describe(Type<RefereeFlag>&) {}
    void SetHand(Bone hand);
    void OnStart() override { SetHand(Bone::RightHand); }
};

}  // namespace Corvane::KeldarFootball
