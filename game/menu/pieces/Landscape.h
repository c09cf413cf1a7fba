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
    float done = 0;

    /// Its points, in its own plane.
    void SetWay(std::vector<Vec2> points);
    /// Where a share of it ends.
    Vec2 PointAt(float share) const { return SpotAt(total * share).at; }
    /// Whether its middle line comes so close to a point.
    bool IsNear(Vec2 point, float distance) const;

    void Paint(PaintList& list, Color tint) const override;
    Area Reach() const override;

private:
    struct Spot {
        Vec2 at, along;
    };
    Spot SpotAt(float length) const;
    void PaintBand(PaintList& list, const Area& seen, Color shade, float end) const;
    void PaintDashes(PaintList& list, const Area& seen, Color tint) const;

    std::vector<Vec2> way;
    std::vector<float> lengths;  ///< from the beginning to each point
    float total = 0;
};

/// A wood, the nearer the lower and larger. Whoever owns it says where trees may stand; the same map has the same ones.
class Trees : public Graphic {
public:
    static void Describe(Type<Trees>& type);

    /// `isFree` is asked for the foot and the crown of each, with the room that they need.
    void Plant(const std::function<bool(Vec2 at, float radius)>& isFree);

    void Paint(PaintList& list, Color tint) const override;

private:
    struct Tree {
        Vec2 foot;
        float size;
        size_t color;
    };
    std::vector<Tree> trees;  ///< farthest first
    std::vector<Color> colors;
    Color trunk;
    float spacing = 120;
};

/// A kind of thing that stands in a landscape.
struct ThingKind {
    static void Describe(Type<ThingKind>& type);
    Asset<Picture> picture;  ///< its foot is the middle of the lower edge
    Vec2 size{100, 100};
    int share = 1;  ///< how many of them come on one of a kind with 1
};

/// Houses, trees, lamps: the nearer the lower and larger, never two in one place. Whoever owns it says where they may
/// stand; the same map has the same ones.
class Things : public Graphic {
public:
    static void Describe(Type<Things>& type);

    /// `isFree` is asked for spots of each, with the room that they need.
    void Plant(const std::function<bool(Vec2 at, float radius)>& isFree);

    void Paint(PaintList& list, Color tint) const override;

private:
    struct Thing {
        Vec2 foot;
        float scale;
        size_t kind;
    };
    std::vector<Thing> things;  ///< farthest first
    std::vector<ThingKind> kinds;
    float spacing = 260;
    Vec2 scales{0.5f, 1.3f};  ///< at the upper edge and at the lower one
};

}  // namespace Corvane::KeldarFootball
