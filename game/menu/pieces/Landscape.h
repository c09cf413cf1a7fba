#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

// Graphics that paint the landscape of a map. Only the visible part of the map is painted.

namespace Corvane::KeldarFootball {

/// Paints a solid or dashed band along a path, such as a road or the line between two nodes.
class Polyline : public Graphic {
public:
    static void Describe(Type<Polyline>& type);

    float width = 10;
    float dashLength = 0, gapLength = 0;  ///< lengths of dashes and gaps; the band is solid if `dashLength` is 0
    Color completedColor;                 ///< colour of the completed part; the rest uses `color`
    float borderWidth = 0;                ///< width of the border on each side
    Color borderColor;
    float completedFraction = 0;

    /// Sets the points of the path, in local coordinates.
    void SetPath(std::vector<Vec2> points);
    /// The point at a fraction of the path's length (0 to 1).
    Vec2 PointAt(float fraction) const { return PathPointAt(totalLength * fraction).position; }
    /// Whether the band might intersect a rectangle. This test is conservative, because it only uses the bounding boxes
    /// of the segments.
    bool Intersects(const Rect& area) const;

    void Paint(DrawList& list, Color tint) const override;
    Rect VisualBounds() const override;

private:
    struct PathPoint {
        Vec2 position, direction;
    };
    PathPoint PathPointAt(float distance) const;
    void PaintBand(DrawList& list, const Rect& visible, float bandWidth, Color bandColor, float endDistance) const;
    void PaintDashes(DrawList& list, const Rect& visible, Color tint) const;

    std::vector<Vec2> vertices;
    std::vector<float> vertexDistances;  ///< distance from the start to each vertex
    float totalLength = 0;
};

/// A type of scenery, such as a tree or a house.
struct PropType {
    static void Describe(Type<PropType>& type);
    Asset<Picture> picture;  ///< anchored at the bottom centre
    Vec2 size{100, 100};
    int frequency = 1;      ///< relative frequency
    bool hasShadow = true;  ///< casts a shadow; false for lamps
};

/// Paints pictures of scenery, such as trees and houses, each with a soft shadow at its foot.
class Scenery : public Graphic {
public:
    static void Describe(Type<Scenery>& type);

    void Paint(DrawList& list, Color tint) const override;
    Rect VisualBounds() const override { return bounds; }

protected:
    struct Prop {
        Vec2 basePosition;
        float scale;
        size_t typeIndex;
    };
    Rect BoundsOf(const Prop& prop) const;
    /// A random index into `propTypes`, weighted by the frequencies of the types. Avoids `previous` if there is another
    /// type.
    size_t PickRandomType(Random& random, size_t previous = ~size_t(0)) const;
    /// Sets the props, in drawing order.
    void SetProps(std::vector<Prop> newProps);
    std::vector<Prop>& Props() { return props; }

    std::vector<PropType> propTypes;
    int seed = 7;

private:
    void PaintShadows(DrawList& list, const Rect& visible, Color tint) const;
    std::vector<Prop> props;
    Color shadowColor{0, 0, 0, 0};
    Rect bounds;
};

/// Paints small groups of houses, trees and lamps, which are larger towards the lower edge. The same seed always
/// produces the same landscape.
class ScatteredScenery : public Scenery {
public:
    static void Describe(Type<ScatteredScenery>& type);

    /// Places scenery at random positions, but only where `isFree` returns true for the area that it would cover.
    void Scatter(const std::function<bool(const Rect& area)>& isFree);

private:
    float groupDensity = 40;      ///< number of attempts per 1000 units of width
    Vec2 scaleRange{0.5f, 1.3f};  ///< scale at the upper and at the lower edge
};

}  // namespace Corvane::KeldarFootball
