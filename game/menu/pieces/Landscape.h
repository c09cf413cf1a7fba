#pragma once

#include "engine/content/Asset.h"
#include "engine/content/Picture.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

// What maps are painted of. Each paints only the part that the screen shows, however wide the map is.

namespace Corvane::KeldarFootball {

/// A band along a way: a road, or the line between two nodes. Solid, or a row of dashes.
class Ribbon : public Graphic {
public:
    static void Describe(Type<Ribbon>& type);

    float width = 10;
    float dash = 0, gap = 0;  ///< lengths; without them it is solid
    Color doneColor;          ///< of the share that is done, from the beginning; `color` has the rest
    float edge = 0;           ///< how far a band in `edgeColor` looks out on both sides
    Color edgeColor;
    float done = 0;

    /// Its points, in its own plane.
    void SetWay(std::vector<Vec2> points);
    /// Where a share of it ends.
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
    std::vector<float> lengths;  ///< from the beginning to each point
    float total = 0;
};

/// A kind of thing that stands in a landscape.
struct ThingKind {
    static void Describe(Type<ThingKind>& type);
    Asset<Picture> picture;  ///< its foot is the middle of the lower edge
    Vec2 size{100, 100};
    int share = 1;       ///< how many of them come on one of a kind with 1
    bool shades = true;  ///< lamps don't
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
    Area RoomOf(const Thing& thing) const;
    /// One of a kind by its share, if there are others never the one that was `before`.
    size_t Draw(Random& chance, size_t before = ~size_t(0)) const;
    /// Shows these, in this order.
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

/// Houses, trees, lamps in small groups: the nearer the lower and larger, never two in one place. Whoever owns them
/// says where they may stand; the same map has the same ones.
class Things : public Scenery {
public:
    static void Describe(Type<Things>& type);

    /// `isFree` is asked for the room that the picture of each takes.
    void Plant(const std::function<bool(const Area& room)>& isFree);

private:
    float groups = 40;        ///< that are tried on a length of 1000
    Vec2 scales{0.5f, 1.3f};  ///< at the upper edge and at the lower one
};

}  // namespace Corvane::KeldarFootball
