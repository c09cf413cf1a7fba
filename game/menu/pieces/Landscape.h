#pragma once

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

}  // namespace Corvane::KeldarFootball
