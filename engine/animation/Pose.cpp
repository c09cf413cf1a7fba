#include "engine/animation/Pose.h"

#include <nlohmann/json.hpp>

namespace Corvane::Engine {

void Pose::Describe(Type<Pose>& type) {
    type.Fields<&Pose::pelvisPosition, &Pose::pelvisRotation, &Pose::rightFoot, &Pose::leftFoot, &Pose::rightHand,
                &Pose::leftHand, &Pose::spineRotation, &Pose::headRotation, &Pose::frown>();
}

void PoseKey::Describe(Type<PoseKey>& type) {
    type.Base<Pose>();
    type.Fields<&PoseKey::time, &PoseKey::planted>();
}

Pose Pose::Mirrored() const {
    const auto position = [](Vec3 at) { return Vec3(-at.x, at.y, at.z); };
    const auto rotation = [](Vec3 turn) { return Vec3(turn.x, -turn.y, -turn.z); };
    const auto limb = [&](const Limb& l) { return Limb{position(l.position), rotation(l.rotation)}; };
    return {position(pelvisPosition), rotation(pelvisRotation), limb(leftFoot),
            limb(rightFoot),          limb(leftHand),           limb(rightHand),
            rotation(spineRotation),  rotation(headRotation),   frown};
}

std::array<Vec3*, 5> Pose::Positions() {
    return {&pelvisPosition, &rightFoot.position, &leftFoot.position, &rightHand.position, &leftHand.position};
}

void Pose::Translate(Vec3 offset) {
    for (Vec3* position : Positions()) *position += offset;
}

Pose Mix(const Pose& from, const Pose& to, float t) {
    Pose mixed;
    const auto a = from.AsFloats(), b = to.AsFloats();
    const auto out = mixed.AsFloats();
    for (size_t i = 0; i < Pose::kFloatCount; ++i) out[i] = a[i] + (b[i] - a[i]) * t;
    return mixed;
}

namespace {

/// A keyframe with its time relative to the start of the current loop, e.g. -0.1 for a keyframe near the end of the
/// previous loop.
struct KeyAt {
    const PoseKey* key;
    float time;
};

KeyAt FindKey(std::span<const PoseKey> keys, int index, bool isLooping) {
    const int count = int(keys.size());
    if (!isLooping) index = std::clamp(index, 0, count - 1);
    const int loop = index < 0 ? -1 : index / count;
    const PoseKey& key = keys[size_t(index - loop * count)];
    return {&key, key.time + float(loop)};
}

}  // namespace

Pose PoseAt(std::span<const PoseKey> keys, float time, bool isLooping) {
    if (keys.empty()) return {};
    if (keys.size() == 1) return keys[0];
    const int next = int(std::ranges::upper_bound(keys, time, {}, &PoseKey::time) - keys.begin());
    const KeyAt a = FindKey(keys, next - 1, isLooping), b = FindKey(keys, next, isLooping);
    const KeyAt before = FindKey(keys, next - 2, isLooping), after = FindKey(keys, next + 1, isLooping);
    return PoseBetween(*before.key, *a.key, *b.key, *after.key, {before.time, a.time, b.time, after.time}, time);
}

// Monotone cubic interpolation, which never overshoots.
Pose PoseBetween(const Pose& before, const Pose& from, const Pose& to, const Pose& after, Vec4 times, float time) {
    const float length = times[2] - times[1];
    if (length <= 0) return from;
    const float t = (time - times[1]) / length;
    const float inPart = t * (1 - t) * (1 - t), outPart = t * t * (1 - t), part = t * t * (3 - 2 * t);
    const float toBefore = times[1] > times[0] ? length / (times[1] - times[0]) : 0;
    const float toAfter = times[3] > times[2] ? length / (times[3] - times[2]) : 0;
    Pose pose;
    const auto out = pose.AsFloats();
    const auto v0 = before.AsFloats(), v1 = from.AsFloats(), v2 = to.AsFloats(), v3 = after.AsFloats();
    const auto monotoneSlope = [](float in, float leaving) {
        const float product = in * leaving;
        return product > 0 ? 2 * product / (in + leaving) : 0;
    };
    for (size_t i = 0; i < Pose::kFloatCount; ++i) {
        const float rise = v2[i] - v1[i];
        const float slopeA = monotoneSlope((v1[i] - v0[i]) * toBefore, rise);
        const float slopeB = monotoneSlope(rise, (v3[i] - v2[i]) * toAfter);
        out[i] = v1[i] + rise * part + slopeA * inPart - slopeB * outPart;
    }
    return pose;
}

// ---- JSON format ----

void Codec<Pose::Limb>::Read(const Json& json, Pose::Limb& value, JsonReadContext& context) {
    const bool isTurned = json.is_array() && json.size() == 6;
    if (!isTurned) {
        value.rotation = kZero;
        return Codec<Vec3>::Read(json, value.position, context);
    }
    std::array<float, 6> numbers{};
    Codec<std::array<float, 6>>::Read(json, numbers, context);
    value = {{numbers[0], numbers[1], numbers[2]}, {numbers[3], numbers[4], numbers[5]}};
}

void Codec<Pose::Limb>::Write(const Pose::Limb& value, Json& json) {
    json = {value.position.x, value.position.y, value.position.z, value.rotation.x, value.rotation.y, value.rotation.z};
}

void Codec<std::vector<PoseKey>>::Read(const Json& json, std::vector<PoseKey>& value, JsonReadContext& context) {
    value.clear();
    if (!json.is_array()) return context.ReportError("expected a list of poses");
    for (size_t i = 0; i < json.size(); ++i) {
        JsonReadContext::PathScope inside(context, std::to_string(i));
        value.push_back(value.empty() ? PoseKey() : value.back());
        Codec<PoseKey>::Read(json[i], value.back(), context);
    }
}

void Codec<std::vector<PoseKey>>::Write(const std::vector<PoseKey>& value, Json& json) {
    json = Json::array();
    for (const PoseKey& key : value) Codec<PoseKey>::Write(key, json.emplace_back());
}

}  // namespace Corvane::Engine
