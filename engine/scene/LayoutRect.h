#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Type.h"

namespace Corvane::Engine {

class Object;

/// The layout rectangle of a UI object, in units of its parent (x to the right, y up). It is attached to two anchor
/// points in the parent, from (0, 0) at the lower left to (1, 1) at the upper right. If the anchors differ, the
/// rectangle stretches with the parent.
class LayoutRect {
public:
    explicit LayoutRect(Object& owner) : owner(owner) {}

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    /// The offset of the pivot from the anchor. If the two anchors differ, it is measured from a point between them,
    /// interpolated by the pivot.
    Vec2 Position() const { return position; }
    /// How much larger the rectangle is than the area between its anchors. Equal to the size if both anchors are the
    /// same point.
    Vec2 SizeDelta() const { return sizeDelta; }
    /// The offset of the lower left corner from the lower left anchor. OffsetMax is the same for the upper right
    /// corner.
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
    Rect LocalRect() const { return {-Size() * pivot, Size()}; }
    /// The corners in world space: lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> WorldCorners() const;

    /// The pivot's position relative to the parent's pivot. This is also the object's local position.
    Vec2 PivotInParent() const;

    void CopyFrom(const LayoutRect& other);

    /// Reads a rectangle from a content file, for example:
    ///
    ///     { "anchor": "right bottom", "at": [-40, 40], "size": [420, 120], "pivot": [1, 0] }
    ///
    /// The anchor combines "left", "center", "right" or "wide" with "top", "middle", "bottom" or "tall", or is "fill".
    /// Where the rectangle stretches, "margin" sets its distance from the parent's edges: [left, bottom, right, top].
    /// By default, the pivot is at the anchor.
    void Read(const Json& json, JsonReadContext& context);

private:
    friend class Object;
    Vec2 ParentSize() const;
    void InvalidateOwnerTransform();

    Object& owner;
    Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, position{0}, sizeDelta{100};
};

}  // namespace Corvane::Engine
