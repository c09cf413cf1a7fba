#pragma once

#include "engine/animation/Skeleton.h"
#include "engine/animation/StateMachine.h"
#include "engine/animation/TrackBinding.h"

namespace Corvane::Engine {

class Animator;
class BoneFollower;

/// Receives callbacks when an animator enters or leaves a state. Must be a component on the animator's object or one of
/// its ancestors. If there are listeners on several of these objects, only those on the nearest one are notified.
///
/// During a transition, OnStateEnter is called for the new state before OnStateExit for the old one. Animator::Play
/// calls them in reverse order.
class AnimatorStateListener {
public:
    virtual ~AnimatorStateListener() = default;
    virtual void OnStateEnter(Animator&, const AnimatorStateSnapshot&) {}
    virtual void OnStateExit(Animator&, const AnimatorStateSnapshot&) {}
};

/// Overrides how root motion is applied. Must be a component on the animator's object or one of its ancestors.
class RootMotionHandler {
public:
    virtual ~RootMotionHandler() = default;
    virtual void ApplyRootMotion(Animator&) = 0;
};

/// Plays an animation state machine, e.g. "machines/mannequin". Poses a character or animates UI elements, and calls
/// the functions named in animation events. Poses are computed on demand.
///
/// Deactivating the object resets the animator to its first state, so that a reopened dialog starts from the beginning.
/// Disabling only this component pauses it.
class Animator : public Component {
public:
    static void Describe(Type<Animator>& type);

    bool usesRealTime = false;       ///< runs on real time instead of scaled time
    bool appliesRootMotion = false;  ///< applies root motion to the object, unless there is a RootMotionHandler
    float speed = 1;

    const std::shared_ptr<const StateTable>& GetStateTable() const { return stateTable; }
    void SetStateTable(std::shared_ptr<const StateTable> value);
    /// Loads a state machine from its content address. Logs any errors.
    void LoadStateTable(const std::string& address);

    // ---- Parameters (setters ignore unknown names, and getters return 0 for them) ----
    void SetFloat(NameHash name, float value) { stateMachine.SetParameter(name, value); }
    void SetInt(NameHash name, int value) { stateMachine.SetParameter(name, float(value)); }
    void SetBool(NameHash name, bool value) { stateMachine.SetParameter(name, value); }
    void SetTrigger(NameHash name) { stateMachine.SetParameter(name, 1); }
    void ResetTrigger(NameHash name) { stateMachine.SetParameter(name, 0); }
    float GetFloat(NameHash name) const { return stateMachine.GetParameter(name); }
    int GetInt(NameHash name) const { return int(std::lround(stateMachine.GetParameter(name))); }
    bool GetBool(NameHash name) const { return stateMachine.GetParameter(name) != 0; }
    void SetFloat(std::string_view name, float value) { SetFloat(HashName(name), value); }
    void SetInt(std::string_view name, int value) { SetInt(HashName(name), value); }
    void SetBool(std::string_view name, bool value) { SetBool(HashName(name), value); }
    void SetTrigger(std::string_view name) { SetTrigger(HashName(name)); }
    void ResetTrigger(std::string_view name) { ResetTrigger(HashName(name)); }
    float GetFloat(std::string_view name) const { return GetFloat(HashName(name)); }
    int GetInt(std::string_view name) const { return GetInt(HashName(name)); }
    bool GetBool(std::string_view name) const { return GetBool(HashName(name)); }

    // ---- Current state ----
    AnimatorStateSnapshot CurrentState() const { return stateMachine.CurrentState(); }
    /// The state being blended in. Its name is 0 if no transition is running.
    AnimatorStateSnapshot NextState() const { return stateMachine.NextState(); }
    AnimatorTransitionSnapshot CurrentTransition() const { return stateMachine.CurrentTransition(); }
    bool IsInState(std::string_view stateName) const { return CurrentState().name == HashName(stateName); }
    std::string_view FindStateName(NameHash nameHash) const;

    // ---- Control ----
    /// Switches to a state without blending. `normalizedTime` is the normalised start time (0 to 1). To hold the pose
    /// at that time, set `speed` to 0.
    void Play(NameHash stateName, float normalizedTime = 0);
    void Play(std::string_view stateName, float normalizedTime = 0) { Play(HashName(stateName), normalizedTime); }
    /// Returns to the first state, resets all parameters, and looks up the animated child objects again.
    void Rebind();
    /// Advances the animation by the elapsed time in seconds. Called every frame.
    void Advance(float seconds);

    // ---- Results of this frame ----
    /// The displacement caused by root motion in this frame, in world space.
    Vec3 DeltaPosition() const { return deltaPosition; }
    Quat DeltaRotation() const { return deltaRotation; }
    /// The current pose, computed on demand.
    const Pose& GetPose() const;
    /// Replaces the current pose until the next call of Advance, e.g. to show a recorded pose in a replay.
    void OverridePose(const Pose& value);
    /// The bone transforms of the current pose, computed on demand.
    const BoneMatrices& Bones() const;
    /// Optional callback that adjusts each pose after blending, e.g. to aim a foot, a hand or the head.
    std::function<void(Pose&)> adjustPose;

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Animators;
    friend class BoneFollower;

    /// Cached callback targets. Refreshed when components have been added to or removed from the object or its
    /// ancestors.
    struct Listeners {
        struct ActionTarget {
            Ref<Component> component;
            const Action* action;
            void* actionOwner;
            bool acceptsNumber;
        };
        std::vector<Ref<AnimatorStateListener>> stateListeners;
        Ref<RootMotionHandler> rootMotionHandler;
        std::vector<std::vector<ActionTarget>> actionTargets;  // indexed like StateTable::ActionNames()
        // Sum of the entity ids of all components on the object and its ancestors, used to detect added or removed
        // components; 0 if nothing is cached yet
        uint64_t componentIdSum = 0;
        // Number of changes of components and parents in the world when componentIdSum was computed
        uint64_t worldChangeCount = 0;
    };
    void Bind();
    void FindListeners();
    void FindActionTargets(const std::string& name, std::vector<Listeners::ActionTarget>& targets) const;
    void NotifyStateChanges();
    void DispatchEvents();
    void DispatchEvent(const StateTable::Event& event);
    void ApplyRootMotion(const RootMotion& motion);
    void ApplyState();
    void OnPoseChanged();

    std::shared_ptr<const StateTable> stateTable;
    StateMachine stateMachine;
    TrackBinding trackBinding;
    Listeners listeners;
    std::vector<BoneFollower*> boneFollowers;
    int64_t creationOrder = 0;

    Vec3 deltaPosition{0};
    Quat deltaRotation{1, 0, 0, 0};
    mutable Pose pose;
    mutable BoneMatrices bones;
    mutable bool isPoseValid = true, areBonesValid = false;
};

}  // namespace Corvane::Engine
