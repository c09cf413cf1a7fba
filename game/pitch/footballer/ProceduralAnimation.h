#pragma once

#include <memory>
#include <span>

#include "engine/animation/Curve.h"
#include "engine/base/Hash.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::Engine {
class StateTable;
}

namespace Corvane::KeldarFootball {

enum class ProceduralEventType { Unknown, Center, Left, Right };

/// Precalculated data of an animation state, such as the time of its main event (a kick, for example) and how far the
/// footballer has moved by then.
class ProceduralAnimation {
public:
    static void Describe(Engine::Type<ProceduralAnimation>& type);

    std::string stateName;
    NameHash stateHash = 0;  ///< set by Bake
    std::string eventName = "Dummy";
    int param = 0;      ///< distinguishes several records of the same state
    int typeParam = 0;  ///< the value that selects the action in the animator, such as a type of shot or save

    float speed = 1;                       ///< playback speed of the state
    float baseLengthSeconds = 0;           ///< length of its clip
    float eventTime = 0;                   ///< in seconds, at normal speed
    float earliestEventTime = 0;           ///< the earliest event of that name, if there are several
    Engine::Curve xCurve, yCurve, zCurve;  ///< root motion right, up and forward, by clip time from 0 to 1
    float standingStartDistanceScale = 1;  ///< factor for the forward motion when starting from a standstill

    // If above 0, these override the event time and the distance calculated from the clip.
    float overrideEventTime = 0, maxDistance = 0;

    // ---- Only for goalkeepers' saves ----
    bool active = true, allowPenalty = true;
    ProceduralEventType jumpEventType = ProceduralEventType::Unknown;
    int colliderType = 1;        ///< bit mask of JumpColliderType
    Vec3 eventPos{0};            ///< position of the hand or foot at the event, relative to the root's start
    float maxPositionScale = 0;  ///< maximum factor by which the root motion may be stretched; 0 for none
    bool blockMovement = false;  ///< whether the goalkeeper skips the step before the save
    bool kickinAfterFinish = false;
    std::optional<Vec3> punchVector;

    NameHash StateHash() const { return stateHash ? stateHash : HashName(stateName); }
    bool HasColliderType(int mask) const { return (colliderType & mask) == mask; }
    /// How far the footballer moves to the right (DeltaX) and forward (DeltaZ) before the animation's main event.
    float DeltaX() const { return baseLengthSeconds > 0 ? xCurve.Evaluate(eventTime / baseLengthSeconds) : 0; }
    float DeltaZ() const { return baseLengthSeconds > 0 ? zCurve.Evaluate(eventTime / baseLengthSeconds) : 0; }
    float EventTimeScaled(float externalSpeed) const {
        const float scale = speed * externalSpeed;
        return scale > 0 ? eventTime / scale : eventTime;
    }

    struct Reach {
        float time = 0, distance = 1;
        float standingStartDistanceScale = 1;

        float DistanceAtSpeed(float relativeSpeed) const {
            return distance * Lerp(standingStartDistanceScale, 1, relativeSpeed);
        }
    };
    /// The time of the animation's main event at this playback speed, and how far the footballer has moved by then.
    Reach GetProceduralParams(float speedMod) const {
        return ReachAt(overrideEventTime > 0 ? overrideEventTime : eventTime, speedMod);
    }
    Reach EarliestEventReach(float speedMod) const { return ReachAt(earliestEventTime, speedMod); }

private:
    Reach ReachAt(float seconds, float speedMod) const {
        const float scale = speed * speedMod;
        Reach reach{.time = scale > 0 ? seconds / scale : seconds,
                    .standingStartDistanceScale = standingStartDistanceScale};
        if (maxDistance > 0) {
            reach.distance = maxDistance;
        } else if (baseLengthSeconds > 0 && seconds > 0 && !(xCurve.IsEmpty() && zCurve.IsEmpty())) {
            const float normalizedTime = seconds / baseLengthSeconds;
            reach.distance = std::hypot(xCurve.Evaluate(normalizedTime), zCurve.Evaluate(normalizedTime));
        }
        return reach;
    }
};

/// The precalculated animation data of a footballer's actions, shots or saves. The state names come from a data file;
/// lengths, root motion and event times come from the animation clips.
class ProceduralAnimations {
public:
    static void Describe(Engine::Type<ProceduralAnimations>& type);

    std::string machine;  ///< content address, such as "machines/footballer"
    std::vector<ProceduralAnimation> items;

    /// The first record of an animation state, or nullptr. `param` selects one of several records of the same state; 0
    /// matches any.
    const ProceduralAnimation* FindByHash(NameHash state, int param = 0) const;
    const ProceduralAnimation* FindByTypeParam(int typeParam) const;
    /// Replaces each record whose state name contains "*" with two records, in which "Left" and "Right" take its place.
    void ExpandMirroredStates();
    /// Reads lengths, root motion and event times from the clips.
    void Bake(const Engine::StateTable& table);
};

using ProceduralAnimationSet = std::shared_ptr<const ProceduralAnimations>;

}  // namespace Corvane::KeldarFootball

namespace Corvane::Engine {

/// Reads a set of animation data from its asset address, such as "databases/footballer_actions". Each set is loaded
/// once and shared by all footballers.
template <>
struct Codec<KeldarFootball::ProceduralAnimationSet> {
    static void Read(const Json& json, KeldarFootball::ProceduralAnimationSet& value, JsonReadContext& context);
    static void Write(const KeldarFootball::ProceduralAnimationSet&, Json&) {}
};

}  // namespace Corvane::Engine
