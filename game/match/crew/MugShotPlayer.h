#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Renders a footballer's portrait, using a separate model that is only visible to this component's camera.
class MugShotPlayer : public Component {
public:
    static void Describe(Type<MugShotPlayer>& type);

    /// Renders the portrait in the background, then displays it in `portrait`. Returns false if `footballer` is
    /// nullptr. Without a renderer, `portrait` stays unchanged.
    bool GetMugShot(const SoccerPlayer* footballer, Image& portrait);

private:
    void Setup(const SoccerPlayer& footballer);
    Routine RenderPortrait(Ref<Image> portrait);

    Ref<Object> model;
    Ref<Camera> camera;
    int width = 360, height = 400;
};

}  // namespace Corvane::KeldarFootball
