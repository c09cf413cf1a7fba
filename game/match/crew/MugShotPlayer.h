#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class SoccerPlayer;

/// Draws a footballer's portrait, using a model in his kit that no other camera sees.
class MugShotPlayer : public Component {
public:
    static void Describe(Type<MugShotPlayer>& type);

    /// Shows the portrait in `portrait` once it is drawn. Without a renderer nothing is drawn. Returns false if
    /// `footballer` is nullptr.
    bool GetMugShot(const SoccerPlayer* footballer, Image& portrait);

private:
    void Setup(const SoccerPlayer& footballer);
    Routine RenderPortrait(Ref<Image> portrait);

    Ref<Object> model;
    Ref<Camera> camera;
    int width = 360, height = 400;
};

}  // namespace Corvane::KeldarFootball
