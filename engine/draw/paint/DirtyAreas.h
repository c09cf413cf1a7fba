#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Finds the parts of the screen where canvases look different from the last frame.
class DirtyAreas {
public:
    /// Compares the canvases, in drawing order, with the last frame. `moving` are textures that change every frame.
    /// Returns the areas of the screen to redraw, in whole pixels. Empty if nothing has moved, or so slowly that it can
    /// wait for the next frame.
    std::span<const Area> Find(std::span<const CanvasPaint* const> canvases, std::span<const Picture* const> moving,
                               Vec2 screen);
    /// Makes the next Find() return the whole screen.
    void Forget() { size = Vec2(0); }

private:
    struct Seen {
        uint64_t kind;  // hash of everything except the vertices
        uint64_t look;  // hash of everything
        Area place;
        size_t first, count;  // range in `corners`
    };
    struct Moment {
        std::vector<Seen> things;  // in drawing order
        std::vector<PaintVertex> corners;
    };
    void Take(const PaintQuads& quads, const Area& area);
    void Compare();
    float Way(const Seen& from, const Seen& to) const;
    void Add(Area area);

    Moment before, now;  // the last drawn frame, and the current one
    std::vector<Area> parts;
    Vec2 size{0};     // size of the screen
    float moved = 0;  // greatest movement since the last drawn frame, in pixels
    int turns = 0;    // frames since the last drawn frame
};

}  // namespace Corvane::Engine
