#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// A copy of a state machine without transitions, so that an animator stays in its current state. Also adds a state for
/// each clip that has none.
std::shared_ptr<const StateTable> MakePreviewMachine(const StateTable& machine);
/// Calls `set` for each animator parameter that affects how `state` looks, with a typical value such as a negative
/// angle for a left turn.
void SetPreviewParameters(const std::string& state, const std::function<void(std::string_view name, float value)>& set);

/// Previews an animation on a footballer, either frozen at a given time or playing in place. Disables his controller.
class AnimationPreview : public Component {
public:
    static void Describe(Type<AnimationPreview>& type);
    void OnStart() override;

private:
    std::string state = "Stand";
    float normalizedTime = 0;  ///< position in the animation, 0 to 1
    float speed = 0;           ///< playback speed; 0 freezes the animation
};

}  // namespace Corvane::KeldarFootball
