#pragma once

#include <array>

#include "engine/animation/StateMachine.h"
#include "engine/scene/Object.h"

namespace Corvane::Engine {

struct ObjectField;

/// Applies the animation tracks of clips to an object and its children. Fields that no active clip animates keep their
/// values.
class TrackBinding {
public:
    /// Looks up all animated children and fields. Logs any that don't exist.
    void Bind(const StateTable& table, Object& object);
    void Apply(const StateMachine& machine);
    /// Makes the next call of Apply write all values, even those that haven't changed.
    void InvalidateValues();

private:
    using Values = std::array<float, 4>;
    struct Target {
        Ref<Object> object;
        const ObjectField* objectField = nullptr;
        Ref<Component> component;  // the component that owns the field; nullptr if the object itself owns it
        const Field* componentField = nullptr;  // the field in the component; nullptr for the component's enabled flag
        void* reflectedObject = nullptr;
        int floatCount = 0;

        bool Find(Object& root, const ClipTrack& track);
        Values Get() const;
        void Set(const Values& values) const;
    };
    struct AnimatedField {
        const ClipTrack* track;  // the first track for this field
        Target target;
        Values startValues{};  // the field's values at the start of the current transition
        Values appliedValues{};
        bool isApplied = false;
    };
    int FindOrAddField(const ClipTrack& track, Object& object, const StateTable& table);
    const ClipTrack* FindTrack(const ActiveState& state, size_t slot) const;

    std::vector<AnimatedField> animatedFields;
    // For each field and clip, the track that animates the field, or nullptr. The index is (index of the field) *
    // clipCount + (index of the clip).
    std::vector<const ClipTrack*> tracks;
    const Clip* firstClip = nullptr;
    size_t clipCount = 0;
    int transitionCount = 0;
    const StateTable::State* lastState = nullptr;
    float lastClipTime = -1;
};

}  // namespace Corvane::Engine
