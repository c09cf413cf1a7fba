#include "engine/animation/Curve.h"

#include <limits>
#include <nlohmann/json.hpp>

namespace Corvane::Engine {

namespace {

constexpr float kStepSlope = std::numeric_limits<float>::infinity();

float SlopeBetween(Vec2 a, Vec2 b) { return b.x > a.x ? (b.y - a.y) / (b.x - a.x) : 0; }

/// The harmonic mean of the slopes on both sides of a point, or 0 at a peak or valley. This prevents overshooting.
float MonotoneSlope(Vec2 before, Vec2 at, Vec2 after) {
    const float in = SlopeBetween(before, at), out = SlopeBetween(at, after);
    return in * out > 0 ? 2 * in * out / (in + out) : 0;
}

}  // namespace

Curve Curve::Smooth(std::span<const Vec2> points) {
    std::vector<CurveKey> keys;
    for (size_t i = 0; i < points.size(); ++i) {
        const bool isEnd = i == 0 || i + 1 == points.size();
        const float slope = isEnd ? 0 : MonotoneSlope(points[i - 1], points[i], points[i + 1]);
        keys.push_back({points[i].x, points[i].y, slope, slope});
    }
    return Curve(std::move(keys));
}

Curve Curve::Linear(std::span<const Vec2> points) {
    std::vector<CurveKey> keys;
    for (size_t i = 0; i < points.size(); ++i) {
        const float in = i > 0 ? SlopeBetween(points[i - 1], points[i]) : 0;
        const float out = i + 1 < points.size() ? SlopeBetween(points[i], points[i + 1]) : 0;
        keys.push_back({points[i].x, points[i].y, in, out});
    }
    return Curve(std::move(keys));
}

Curve Curve::Stepped(std::span<const Vec2> points) {
    std::vector<CurveKey> keys;
    for (const Vec2 point : points) keys.push_back({point.x, point.y, kStepSlope, kStepSlope});
    return Curve(std::move(keys));
}

float Curve::Evaluate(float time) const {
    if (keys.empty()) return 0;
    const auto after = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (after == keys.begin()) return keys.front().value;
    const CurveKey& a = after[-1];
    if (after == keys.end()) return a.value;
    const CurveKey& b = *after;
    if (std::isinf(a.slopeOut) || std::isinf(b.slopeIn)) return a.value;

    const float length = b.time - a.time;
    const float t = (time - a.time) / length;
    const float rise = b.value - a.value;
    const float in = a.slopeOut * length - rise, out = rise - b.slopeIn * length;
    return a.value + t * rise + t * (1 - t) * ((1 - t) * in + t * out);
}

// ---- JSON format ----

namespace {

bool ReadPoint(const Json& json, CurveKey& key, JsonReadContext& context) {
    const bool isPoint = json.is_array() && (json.size() == 2 || json.size() == 4) &&
                         std::ranges::all_of(json, [](const Json& part) { return part.is_number(); });
    if (!isPoint) return context.ReportError("expected [time, value] or [time, value, in, out]"), false;
    key = {json[0], json[1], 0, 0};
    if (json.size() == 4) key.slopeIn = json[2], key.slopeOut = json[3];
    return true;
}

}  // namespace

void Codec<Curve>::Read(const Json& json, Curve& value, JsonReadContext& context) {
    if (json.is_number()) return void(value = Curve({{0, json.get<float>(), 0, 0}}));
    const bool isNamed = json.is_object() && json.size() == 1;
    const std::string kind = isNamed ? json.begin().key() : "";
    const Json& list = isNamed ? json.begin().value() : json;
    if (!list.is_array() || (isNamed && kind != "linear" && kind != "steps"))
        return context.ReportError("expected a curve");

    std::vector<CurveKey> keys(list.size());
    std::vector<Vec2> points;
    for (size_t i = 0; i < keys.size(); ++i) {
        if (!ReadPoint(list[i], keys[i], context)) return;
        if (i > 0 && keys[i].time <= keys[i - 1].time)
            return context.ReportError("the points of a curve must be sorted by time, without duplicates");
        points.emplace_back(keys[i].time, keys[i].value);
    }
    value = kind == "linear" ? Curve::Linear(points) : kind == "steps" ? Curve::Stepped(points) : Curve::Smooth(points);
    if (isNamed || std::ranges::none_of(list, [](const Json& point) { return point.size() == 4; })) return;
    for (size_t i = 0; i < keys.size(); ++i) {
        if (list[i].size() == 2) keys[i] = value.Keys()[i];
    }
    value = Curve(std::move(keys));
}

void Codec<Curve>::Write(const Curve& value, Json& json) {
    json = Json::array();
    for (const CurveKey& key : value.Keys()) {
        if (std::isinf(key.slopeOut)) {
            json.push_back({key.time, key.value});
        } else {
            json.push_back({key.time, key.value, key.slopeIn, key.slopeOut});
        }
    }
    const bool hasSteps = !value.IsEmpty() && std::isinf(value.Keys()[0].slopeOut);
    if (hasSteps) json = Json{{"steps", json}};
}

}  // namespace Corvane::Engine
