#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A copy of a state machine that stays in the state you set. Clips that are only part of a state become states of
/// their own.
std::shared_ptr<const StateTable> MakePreviewMachine(const StateTable& machine);
/// Calls `set` for each parameter that a state has in a match. "L" and "-90" in its name mean a left turn.
void SetPreviewParameters(const std::string& state, const std::function<void(std::string_view name, float value)>& set);

/// Shows a footballer at a given moment of an animation, frozen or playing on the spot. Disables his controller.
class AnimationPreview : public Component {
public:
    static void Describe(Type<AnimationPreview>& type);
    void OnStart() override;

private:
    std::string state = "Stand";
    float share = 0;  ///< position in the animation, 0 to 1
    float speed = 0;  ///< playback speed; 0 freezes the animation
};

}  // namespace Corvane::KeldarFootball
