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
    /// Looks up all animated child objects and fields. Logs an error for each one that doesn't exist.
    void Bind(const StateTable& stateTable, Object& object);
    void Apply(const StateMachine& machine);
    /// Forces the next call of Apply to write all values, even unchanged ones.
    void InvalidateValues();

private:
    using Values = std::array<float, 4>;
    struct FieldAccessor {
        Ref<Object> object;
        const ObjectField* objectField = nullptr;
        Ref<Component> component;  // the component that owns the field; nullptr if the object itself owns it
        const Field* componentField = nullptr;  // the field in the component; nullptr for the component's enabled flag
        void* fieldOwner = nullptr;
        int floatCount = 0;

        bool Resolve(Object& root, const ClipTrack& track);
        Values GetValues() const;
        void SetValues(const Values& values) const;
    };
    struct AnimatedField {
        const ClipTrack* track;  // the first track for this field
        FieldAccessor accessor;
        Values transitionStartValues{};  // the field's values at the start of the current transition
        Values appliedValues{};
        bool isApplied = false;
    };
    int FindOrAddField(const ClipTrack& track, Object& object, const StateTable& stateTable);
    const ClipTrack* FindTrack(const ActiveState& state, size_t fieldIndex) const;

    std::vector<AnimatedField> animatedFields;
    // The track for each combination of field and clip, or nullptr if the clip doesn't animate the field. The index is
    // fieldIndex * clipCount + clipIndex.
    std::vector<const ClipTrack*> tracks;
    const Clip* firstClip = nullptr;
    size_t clipCount = 0;
    int lastTransitionCount = 0;
    const StateTable::State* lastState = nullptr;
    float lastClipTime = -1;
};

}  // namespace Corvane::Engine
