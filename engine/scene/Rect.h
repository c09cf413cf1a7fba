#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Type.h"

namespace Corvane::Engine {

class Object;

/// The rectangle of a UI object, in units of its parent, with x to the right and y up. It is attached to two anchors,
/// which are points in the parent, from (0, 0) at the lower left to (1, 1) at the upper right. If the anchors differ,
/// the rectangle stretches with the parent. All getters are up to date after every change.
class Rect {
public:
    explicit Rect(Object& owner) : owner(owner) {}

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    /// The offset of the pivot from the corresponding point between the anchors.
    Vec2 Position() const { return position; }
    /// The size minus the distance between the anchors, so it is the size if the anchors are the same point.
    Vec2 SizeDelta() const { return sizeDelta; }
    /// The offsets of the lower left corner from the lower anchor, and of the upper right corner from the upper anchor.
    Vec2 OffsetMin() const { return position - sizeDelta * pivot; }
    Vec2 OffsetMax() const { return position + sizeDelta * (Vec2(1) - pivot); }

    void SetAnchors(Vec2 min, Vec2 max);
    void SetAnchor(Vec2 anchor) { SetAnchors(anchor, anchor); }
    void SetPivot(Vec2 value);
    void SetPosition(Vec2 value);
    void SetSizeDelta(Vec2 value);
    void SetOffsets(Vec2 min, Vec2 max);

    /// The actual size, regardless of the anchors.
    Vec2 Size() const;
    void SetSize(Vec2 size);
    /// The rectangle relative to its pivot.
    Area LocalArea() const { return {-Size() * pivot, Size()}; }
    /// The corners in world space: lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> WorldCorners() const;

    /// The position of the pivot relative to the parent's pivot. Object uses this as its local position.
    Vec2 PivotInParent() const;

    void CopyFrom(const Rect& other);

    /// Reads a rectangle from content:
    ///
    ///     { "anchor": "right bottom", "at": [-40, 40], "size": [420, 120], "pivot": [1, 0] }
    ///
    /// Anchors are "left", "center", "right", "wide" and "top", "middle", "bottom", "tall", or "fill". "margin" applies
    /// where the rectangle stretches: [left, bottom, right, top]. The default pivot is at the anchor.
    void Read(const Json& json, JsonReader& reader);

private:
    friend class Object;
    Vec2 ParentSize() const;
    void InvalidateOwner();

    Object& owner;
    Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, position{0}, sizeDelta{100};
};

}  // namespace Corvane::Engine
