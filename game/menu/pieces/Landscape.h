#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

// Graphics for painting maps. Each one only paints what is visible on the screen, however wide the map is.

namespace Corvane::KeldarFootball {

/// A band along a path, such as a road or the line between two nodes. Solid or dashed.
class Ribbon : public Graphic {
public:
    static void Describe(Type<Ribbon>& type);

    float width = 10;
    float dash = 0, gap = 0;  ///< lengths; solid if `dash` is 0
    Color doneColor;          ///< of the first part, up to the share `done`; the rest has `color`
    float edge = 0;           ///< width of a border in `edgeColor` on both sides
    Color edgeColor;
    float done = 0;

    /// Sets the points of the path, in local coordinates.
    void SetPath(std::vector<Vec2> points);
    /// The point at a share of its length, 0 to 1.
    Vec2 PointAt(float share) const { return SpotAt(total * share).at; }
    /// Whether it passes through a rectangle.
    bool Crosses(const Area& area) const;

    void Paint(PaintList& list, Color tint) const override;
    Area Reach() const override;

private:
    struct Spot {
        Vec2 at, along;
    };
    Spot SpotAt(float length) const;
    void PaintBand(PaintList& list, const Area& seen, float wide, Color shade, float end) const;
    void PaintDashes(PaintList& list, const Area& seen, Color tint) const;

    std::vector<Vec2> way;
    std::vector<float> lengths;  ///< distance from the start to each point
    float total = 0;
};

/// A kind of scenery, such as a tree or a house.
struct ThingKind {
    static void Describe(Type<ThingKind>& type);
    Asset<Picture> picture;  ///< stands on the middle of its lower edge
    Vec2 size{100, 100};
    int share = 1;       ///< relative frequency
    bool shades = true;  ///< casts a shadow; lamps don't
};

/// Pictures that stand in a landscape, each with a soft shadow at its foot.
class Scenery : public Graphic {
public:
    static void Describe(Type<Scenery>& type);

    void Paint(PaintList& list, Color tint) const override;
    Area Reach() const override { return reach; }

protected:
    struct Thing {
        Vec2 foot;
        float scale;
        size_t kind;
    };
    Area BoundsOf(const Thing& thing) const;
    /// Picks a random kind, weighted by `share`. Never returns `before` if there is another one.
    size_t PickKind(Random& chance, size_t before = ~size_t(0)) const;
    /// Sets the things, in drawing order.
    void Show(std::vector<Thing> wanted);
    std::vector<Thing>& Shown() { return things; }

    std::vector<ThingKind> kinds;
    int seed = 7;

private:
    void PaintShadows(PaintList& list, const Area& seen, Color tint) const;
    std::vector<Thing> things;
    Color shadow{0, 0, 0, 0};
    Area reach;
};

/// Houses, trees and lamps in small groups, the nearer the lower and larger. No two stand in the same place. The owner
/// decides where they may stand; a map always gets the same ones.
class Things : public Scenery {
public:
    static void Describe(Type<Things>& type);

    /// `isFree`: whether a picture with these bounds may stand there.
    void Plant(const std::function<bool(const Area& room)>& isFree);

private:
    float groups = 40;        ///< attempted per 1000 units of width
    Vec2 scales{0.5f, 1.3f};  ///< at the upper and at the lower edge
};

}  // namespace Corvane::KeldarFootball
