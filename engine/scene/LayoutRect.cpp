#include "engine/scene/LayoutRect.h"

#include <nlohmann/json.hpp>

#include "engine/base/Text.h"
#include "engine/scene/Object.h"

namespace Corvane::Engine {

Vec2 LayoutRect::ParentSize() const {
    const Object* parent = owner.Parent();
    return parent && parent->GetLayoutRect() ? parent->GetLayoutRect()->Size() : Vec2(0);
}

Vec2 LayoutRect::Size() const {
    if (anchorMin == anchorMax) return sizeDelta;
    return ParentSize() * (anchorMax - anchorMin) + sizeDelta;
}

void LayoutRect::SetSize(Vec2 size) { SetSizeDelta(size - ParentSize() * (anchorMax - anchorMin)); }

Vec2 LayoutRect::PivotInParent() const {
    const Object* parent = owner.Parent();
    if (!parent || !parent->GetLayoutRect()) return position;
    const Rect area = parent->GetLayoutRect()->LocalRect();
    return area.min + area.size * glm::mix(anchorMin, anchorMax, pivot) + position;
}

std::array<Vec3, 4> LayoutRect::WorldCorners() const {
    const Vec2 min = LocalRect().min, max = LocalRect().Max();
    return {owner.PointToWorld({min.x, min.y, 0}), owner.PointToWorld({min.x, max.y, 0}),
            owner.PointToWorld({max.x, max.y, 0}), owner.PointToWorld({max.x, min.y, 0})};
}

void LayoutRect::InvalidateOwnerTransform() { owner.InvalidateTransform(); }

void LayoutRect::SetAnchors(Vec2 min, Vec2 max) {
    anchorMin = min;
    anchorMax = max;
    InvalidateOwnerTransform();
}
void LayoutRect::SetPivot(Vec2 value) {
    pivot = value;
    InvalidateOwnerTransform();
}
void LayoutRect::SetPosition(Vec2 value) {
    if (position == value) return;
    position = value;
    InvalidateOwnerTransform();
}
void LayoutRect::SetSizeDelta(Vec2 value) {
    if (sizeDelta == value) return;
    sizeDelta = value;
    InvalidateOwnerTransform();
}
void LayoutRect::SetOffsets(Vec2 min, Vec2 max) {
    sizeDelta = max - min;
    position = min + sizeDelta * pivot;
    InvalidateOwnerTransform();
}

void LayoutRect::CopyFrom(const LayoutRect& other) {
    pivot = other.pivot;
    position = other.position;
    sizeDelta = other.sizeDelta;
    SetAnchors(other.anchorMin, other.anchorMax);
}

void LayoutRect::Read(const Json& json, JsonReadContext& context) {
    if (!json.is_object()) return context.ReportError("expected a rectangle");
    struct AnchorWord {
        std::string_view name;
        int axis;
        float min, max;
    };
    static constexpr AnchorWord kWords[] = {{"left", 0, 0, 0}, {"center", 0, 0.5f, 0.5f}, {"right", 0, 1, 1},
                                            {"wide", 0, 0, 1}, {"bottom", 1, 0, 0},       {"middle", 1, 0.5f, 0.5f},
                                            {"top", 1, 1, 1},  {"tall", 1, 0, 1}};
    for (const auto& [key, value] : json.items()) {
        JsonReadContext::PathScope inside(context, key);
        if (key == "anchor" && value.is_string()) {
            for (const std::string_view word : Split(value.get_ref<const std::string&>(), ' ')) {
                if (word == "fill") {
                    anchorMin = Vec2(0), anchorMax = Vec2(1), sizeDelta = Vec2(0);
                    continue;
                }
                const auto* match = std::ranges::find(kWords, word, &AnchorWord::name);
                if (match == std::end(kWords)) {
                    context.ReportError("unknown anchor \"" + std::string(word) + "\"");
                    continue;
                }
                anchorMin[match->axis] = match->min;
                anchorMax[match->axis] = match->max;
                if (match->min != match->max) sizeDelta[match->axis] = 0;
            }
            pivot = (anchorMin + anchorMax) * 0.5f;
        } else if (key == "anchor") {
            Vec4 anchors(0);
            Codec<Vec4>::Read(value, anchors, context);
            anchorMin = {anchors.x, anchors.y};
            anchorMax = {anchors.z, anchors.w};
            pivot = (anchorMin + anchorMax) * 0.5f;
        }
    }
    for (const auto& [key, value] : json.items()) {
        JsonReadContext::PathScope inside(context, key);
        if (key == "pivot") {
            Codec<Vec2>::Read(value, pivot, context);
        } else if (key == "at") {
            Codec<Vec2>::Read(value, position, context);
        } else if (key == "size") {
            Codec<Vec2>::Read(value, sizeDelta, context);
        } else if (key != "anchor" && key != "margin") {
            context.ReportError("a rectangle has no such field");
        }
    }
    if (json.contains("margin")) {  // read last, because the margin depends on the pivot
        JsonReadContext::PathScope inside(context, "margin");
        Vec4 margin(0);
        Codec<Vec4>::Read(json["margin"], margin, context);
        for (const int axis : {0, 1}) {
            if (anchorMin[axis] == anchorMax[axis]) continue;  // a margin only applies where the rectangle stretches
            sizeDelta[axis] = -margin[axis] - margin[axis + 2];
            position[axis] = margin[axis] + sizeDelta[axis] * pivot[axis];
        }
    }
    InvalidateOwnerTransform();
}

}  // namespace Corvane::Engine
