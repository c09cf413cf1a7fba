#pragma once

#include "engine/animation/Animator.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Copies a state machine without its transitions, so that an animator stays in the state that is set. Adds a state for
/// each clip that has none.
std::shared_ptr<const StateTable> MakePreviewMachine(const StateTable& machine);
/// Calls `set` for each animator parameter that influences a state during a match. "L" or "-90" in the state's name
/// means a left turn.
void SetPreviewParameters(const std::string& state, const std::function<void(std::string_view name, float value)>& set);

/// Shows a footballer at a given point in an animation, either frozen or playing in place. Disables his controller.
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
