#include "game/pitch/footballer/AnimationPreview.h"

#include "game/pitch/contracts/AbstractController.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<AnimationPreview> kAnimationPreview;

/// Caches the state machines built by MakePreviewMachine.
struct PreviewMachineCache {
    explicit PreviewMachineCache(World&) {}
    std::map<const StateTable*, std::shared_ptr<const StateTable>> previews;
};
}  // namespace

void SetPreviewParameters(const std::string& state, const std::function<void(std::string_view, float)>& set) {
    const bool isLeft = state.ends_with(" L") || state.ends_with("_L") || state.find("_-") != state.npos;
    const bool isBehind = state.find("180") != state.npos,
               isAhead = state.find("_0_") != state.npos || state == "jog start";
    const float angle = (isLeft ? -1.0f : 1.0f) * (isBehind ? 170.0f : isAhead ? 10.0f : 90.0f);
    set("angle", angle);
    set("shotAngle", state == "Pass" ? 20 : angle);
    set("speed", state.find("sprint") != state.npos ? 2 : 1);
    set("y", state == "gkStrafe" ? 0 : state.starts_with("back") ? -1 : 1);
    for (const char* parameter : {"x", "sideways"}) set(parameter, state == "gkStrafe" ? 1 : 0);
    set("runUp", 3);
}

std::shared_ptr<const StateTable> MakePreviewMachine(const StateTable& machine) {
    auto& preview = World::Get().GetService<PreviewMachineCache>().previews[&machine];
    if (preview) return preview;
    StateMachineInfo definition = machine.Info();
    definition.transitions.clear();
    for (const Clip& clip : definition.clips) {
        if (std::ranges::find(definition.states, clip.name, &StateInfo::name) != definition.states.end()) continue;
        definition.states.emplace_back().name = clip.name;
    }
    JsonReadContext context("clips");  // errors were already reported when the machine was loaded
    return preview = std::make_shared<StateTable>(std::move(definition), context);
}

void AnimationPreview::Describe(Type<AnimationPreview>& type) {
    type.Fields<&AnimationPreview::state, &AnimationPreview::normalizedTime, &AnimationPreview::speed>();
}

void AnimationPreview::OnStart() {
    if (auto* controller = GetObject().Get<AbstractController>()) controller->SetEnabled(false);
    Animator& animator = *GetObject().Get<Animator>();
    animator.SetStateTable(MakePreviewMachine(*animator.GetStateTable()));
    animator.speed = speed;
    SetPreviewParameters(state, [&](std::string_view name, float value) { animator.SetFloat(name, value); });
    animator.Play(state, normalizedTime);
}

}  // namespace Corvane::KeldarFootball
