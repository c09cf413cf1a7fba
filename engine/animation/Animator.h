#pragma once

#include <memory>

#include "engine/animation/StateMachine.h"
#include "engine/content/Content.h"

namespace Corvane::Engine {

struct AnimatorState {
    NameHash name = 0;  ///< 0: no state
    float time = 0;     ///< share that has run; goes on past 1 in loops
    float length = 0;   ///< seconds at its present speed
    bool loops = false;
};

struct AnimatorTransition {
    NameHash name = 0;  ///< hash of "A -> B"; 0: none
    float duration = 0;
    float time = 0;  ///< 0 to 1
};

/// Hears when states are entered, run and left, on the animator's object or above it. The next state's enter may come
/// before the old one's exit.
class StateListener {
public:
    virtual ~StateListener() = default;
    virtual void OnStateEnter(class Animator&, const AnimatorState&) {}
    virtual void OnStateUpdate(class Animator&, const AnimatorState&) {}
    virtual void OnStateExit(class Animator&, const AnimatorState&) {}
};

/// A component that moves its body by the root motion itself.
class RootMover {
public:
    virtual ~RootMover() = default;
    virtual void ApplyRootMotion(class Animator&) = 0;
};

/// Runs a state machine of content: "machines/mannequin". It moves the body, fires the events of clips and poses what is
/// seen, with or without a picture.
class Animator : public Component {
public:
    static void Describe(Type<Animator>& type);
    Animator();
    ~Animator() override;

    std::string machine;       ///< address of the state machine
    bool usesRealTime = false;  ///< else scaled time
    bool movesRoot = false;     ///< moves its object by the root motion unless a RootMover does
    float speed = 1;

    // ---- Parameters: unknown ones are ignored on write and read as 0 ----
    void SetFloat(NameHash name, float value);
    void SetInt(NameHash name, int value) { SetFloat(name, float(value)); }
    void SetBool(NameHash name, bool value) { SetFloat(name, value); }
    void SetTrigger(NameHash name) { SetFloat(name, 1); }
    void ResetTrigger(NameHash name) { SetFloat(name, 0); }
    float GetFloat(NameHash name) const;
    int GetInt(NameHash name) const { return int(std::lround(GetFloat(name))); }
    bool GetBool(NameHash name) const { return GetFloat(name) != 0; }
    void SetFloat(std::string_view name, float value) { SetFloat(HashName(name), value); }
    void SetInt(std::string_view name, int value) { SetInt(HashName(name), value); }
    void SetBool(std::string_view name, bool value) { SetBool(HashName(name), value); }
    void SetTrigger(std::string_view name) { SetTrigger(HashName(name)); }
    void ResetTrigger(std::string_view name) { ResetTrigger(HashName(name)); }

    // ---- What runs ----
    AnimatorState Current() const;
    AnimatorState Next() const;  ///< no name outside transitions
    AnimatorTransition Transition() const;
    bool IsIn(std::string_view state) const { return Current().name == HashName(state); }
    bool HasState(NameHash state) const;
    std::string_view NameOf(NameHash state) const;
    std::span<const Clip> Clips() const;
    const Clip* FindClip(std::string_view name) const;

    // ---- Orders ----
    /// Shows a state at once, at a share of its time; with speed 0 it has that pose from now on.
    void Play(NameHash state, float time = 0);
    void CrossFade(NameHash state, float seconds, float time = 0);
    /// Back to the first state, parameters as at the start, children found anew.
    void Rebind();
    /// Runs it for some seconds now: what the frame does by itself.
    void Advance(float seconds);

    // ---- This frame's result ----
    /// In the world's directions.
    Vec3 DeltaPosition() const { return deltaPosition; }
    Quat DeltaRotation() const { return deltaRotation; }
    const Pose& GetPose() const { return pose; }
    /// Laid over the pose after blending, by code that aims a foot, a hand or the head.
    std::function<void(Pose&)> adjust;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    Vec3 deltaPosition{0};
    Quat deltaRotation{1, 0, 0, 0};
    Pose pose;
    struct Inner;
    std::unique_ptr<Inner> inner;
};

}  // namespace Corvane::Engine
