#include "engine/animation/TrackBinding.h"

#include "engine/base/Log.h"

namespace Corvane::Engine {

/// An animatable field of the object itself, not of one of its components.
struct ObjectField {
    std::string_view name;
    int floatCount;
    bool needsRect;
    Vec3 (*get)(const Object&);
    void (*set)(Object&, Vec3);
};

namespace {

constexpr ObjectField kObjectFields[] = {
    {"Rect.at", 2, true, [](const Object& o) { return Vec3(o.GetLayoutRect()->Position(), 0); },
     [](Object& o, Vec3 value) { o.GetLayoutRect()->SetPosition(Vec2(value)); }},
    {"Rect.size", 2, true, [](const Object& o) { return Vec3(o.GetLayoutRect()->Size(), 0); },
     [](Object& o, Vec3 value) { o.GetLayoutRect()->SetSize(Vec2(value)); }},
    {"Object.at", 3, false, [](const Object& o) { return o.LocalPosition(); },
     [](Object& o, Vec3 value) { o.SetLocalPosition(value); }},
    {"Object.turn", 3, false, [](const Object& o) { return ToEuler(o.LocalRotation()); },
     [](Object& o, Vec3 value) { o.SetLocalRotation(FromEuler(value)); }},
    {"Object.scale", 3, false, [](const Object& o) { return o.LocalScale(); },
     [](Object& o, Vec3 value) { o.SetLocalScale(value); }},
    {"Object.active", 1, false, [](const Object& o) { return Vec3(o.IsLocallyActive(), 0, 0); },
     [](Object& o, Vec3 value) { o.SetActive(value.x >= 0.5f); }},
};

}  // namespace

// ---- Binding ----

bool TrackBinding::FieldAccessor::Resolve(Object& root, const ClipTrack& track) {
    const std::string& field = track.field;
    object = track.child.empty() ? &root : root.FindDescendant(track.child);
    if (!object) return false;
    const auto* known = std::ranges::find(kObjectFields, field, &ObjectField::name);
    if (known != std::end(kObjectFields)) {
        objectField = known;
        floatCount = known->floatCount;
        return !known->needsRect || object->GetLayoutRect();
    }
    const size_t dot = field.rfind('.');
    const TypeInfo* type = dot == field.npos ? nullptr : TypeInfo::Find(field.substr(0, dot));
    if (!type) return false;
    for (const auto& candidate : object->Components()) {
        const TypeInfo& own = *candidate->GetType().info;
        if (!own.IsA(*type)) continue;
        component = candidate.get();
        const auto found = own.FindField(candidate->MostDerivedPointer(), field.substr(dot + 1));
        componentField = found.member;
        fieldOwner = found.object;
        floatCount = found ? found.member->FloatCount() : field.ends_with(".enabled");
        return floatCount > 0;
    }
    return false;
}

TrackBinding::Values TrackBinding::FieldAccessor::GetValues() const {
    Values values{};
    if (objectField) {
        const Vec3 value = object ? objectField->get(*object) : kZero;
        return {value.x, value.y, value.z, 0};
    }
    if (!component) return values;
    if (!componentField) return {component->IsEnabled() ? 1.0f : 0.0f};
    componentField->GetAsFloats(fieldOwner, values.data());
    return values;
}

void TrackBinding::FieldAccessor::SetValues(const Values& values) const {
    if (objectField) {
        if (object) objectField->set(*object, {values[0], values[1], values[2]});
    } else if (component && componentField) {
        componentField->SetFromFloats(fieldOwner, values.data());
    } else if (component) {
        component->SetEnabled(values[0] >= 0.5f);
    }
}

void TrackBinding::Bind(const StateTable& stateTable, Object& object) {
    animatedFields.clear();
    const std::vector<Clip>& clips = stateTable.Info().clips;
    firstClip = clips.data();
    clipCount = clips.size();
    std::vector<std::pair<size_t, const ClipTrack*>> found;  // all tracks, with their indices in `tracks`
    for (size_t clip = 0; clip < clipCount; ++clip) {
        for (const ClipTrack& track : clips[clip].tracks) {
            const int slot = FindOrAddField(track, object, stateTable);
            if (slot >= 0) found.emplace_back(size_t(slot) * clipCount + clip, &track);
        }
    }
    tracks.assign(animatedFields.size() * clipCount, nullptr);
    for (const auto& [index, track] : found) tracks[index] = track;
    InvalidateValues();
}

int TrackBinding::FindOrAddField(const ClipTrack& track, Object& object, const StateTable& stateTable) {
    const auto isSame = [&](const AnimatedField& slot) {
        return slot.track->child == track.child && slot.track->field == track.field;
    };
    const auto known = std::ranges::find_if(animatedFields, isSame);
    AnimatedField slot = known != animatedFields.end() ? *known : AnimatedField{&track, {}, {}, {}};
    const auto fail = [&](const std::string& problem) {
        Log::Error(stateTable.address + ": " + problem);
        return -1;
    };
    if (known == animatedFields.end() && !slot.accessor.Resolve(object, track)) {
        return fail("\"" + object.Name() + "\" has no " + track.field + " at \"" + track.child + "\"");
    }
    if (track.curves.size() != 1 && int(track.curves.size()) != slot.accessor.floatCount) {
        return fail(track.field + " needs " + std::to_string(slot.accessor.floatCount) +
                    " curves, or a single one for all values");
    }
    if (known != animatedFields.end()) return int(known - animatedFields.begin());
    slot.transitionStartValues = slot.accessor.GetValues();
    animatedFields.push_back(slot);
    return int(animatedFields.size()) - 1;
}

// ---- Playback ----

void TrackBinding::InvalidateValues() {
    lastState = nullptr;
    for (AnimatedField& slot : animatedFields) slot.isApplied = false;
}

const ClipTrack* TrackBinding::FindTrack(const ActiveState& playing, size_t fieldIndex) const {
    const Clip* clip = playing.definition->mainClip.clip;
    const bool isOfTable = clip >= firstClip && clip < firstClip + clipCount;
    return isOfTable ? tracks[fieldIndex * clipCount + size_t(clip - firstClip)] : nullptr;
}

void TrackBinding::Apply(const StateMachine& machine) {
    const auto playing = machine.ActiveStates();
    if (animatedFields.empty() || playing.empty()) return;
    if (std::exchange(lastTransitionCount, machine.StartedTransitionCount()) != machine.StartedTransitionCount()) {
        for (AnimatedField& slot : animatedFields) slot.transitionStartValues = slot.accessor.GetValues();
    }
    const float clipTime = playing.size() == 1 ? playing[0].NormalizedClipTime() : -1;
    const StateTable::State* state = playing[0].definition;
    const bool isSame = clipTime >= 0 && state == lastState && clipTime == lastClipTime;
    lastState = state;
    lastClipTime = clipTime;
    if (isSame) return;

    for (size_t i = 0; i < animatedFields.size(); ++i) {
        Values values = animatedFields[i].transitionStartValues;
        bool isAnimated = false;
        for (const ActiveState& layer : playing) {
            const ClipTrack* track = FindTrack(layer, i);
            isAnimated |= track != nullptr;
            const float weight = SmoothStep(layer.weight), at = layer.NormalizedClipTime();
            for (size_t part = 0; part < size_t(animatedFields[i].accessor.floatCount); ++part) {
                const float target = track ? track->curves[track->curves.size() == 1 ? 0 : part].Evaluate(at)
                                           : animatedFields[i].transitionStartValues[part];
                values[part] += (target - values[part]) * weight;
            }
        }
        if (!isAnimated || (animatedFields[i].isApplied && animatedFields[i].appliedValues == values)) continue;
        animatedFields[i].appliedValues = values;
        animatedFields[i].isApplied = true;
        const FieldAccessor accessor = animatedFields[i].accessor;  // copied because setting the value may call Bind
        accessor.SetValues(values);
    }
}

}  // namespace Corvane::Engine
