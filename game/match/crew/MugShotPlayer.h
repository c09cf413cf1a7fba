#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// A model that stands for its portrait, out of everybody's sight, dressed like a footballer of the match.
class MugShotPlayer : public Component {
public:
    static void Describe(Type<MugShotPlayer>& type);

    /// Shows a footballer's portrait as soon as it is drawn, once. True also where nothing draws: then there is none.
    /// False without a footballer.
    bool GetMugShot(const SoccerPlayer* footballer, Image& portrait);

private:
    void Setup(const SoccerPlayer& footballer);
    Routine Draw(Ref<Image> portrait);

    Ref<Object> model;
    Ref<Camera> camera;
    int width = 360, height = 400;
};

}  // namespace Corvane::KeldarFootball
