#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Renders a footballer's portrait from a model in his kit that is visible only to this component's camera.
class MugShotPlayer : public Component {
public:
    static void Describe(Type<MugShotPlayer>& type);

    /// Shows the portrait in `portrait` once it has been rendered. Without a renderer, `portrait` stays unchanged.
    /// Returns false if `footballer` is nullptr.
    bool GetMugShot(const SoccerPlayer* footballer, Image& portrait);

private:
    void Setup(const SoccerPlayer& footballer);
    Routine RenderPortrait(Ref<Image> portrait);

    Ref<Object> model;
    Ref<Camera> camera;
    int width = 360, height = 400;
};

}  // namespace Corvane::KeldarFootball
