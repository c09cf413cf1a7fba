#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Finds out where canvases of the screen look other than in the last picture.
class Changes {
public:
    /// Takes what is there now: canvases, one over the other, and the pictures in them that never stand still. Answers
    /// areas of the screen, in whole pixels, which are to be drawn anew. None if all looks as before, or if it moves so
    /// slowly that the next picture is early enough.
    std::span<const Area> Find(std::span<const CanvasPaint* const> canvases, std::span<const Picture* const> moving,
                               Vec2 screen);
    /// Makes the next picture new everywhere.
    void Forget() { size = Vec2(0); }

private:
    struct Seen {
        uint64_t kind;  // a number that stays the same wherever it is, and whatever its shade
        uint64_t look;  // one that stays the same as long as it looks the same
        Area place;
        size_t first, count;  // corners
    };
    struct Moment {
        std::vector<Seen> things;  // in the order of drawing
        std::vector<PaintVertex> corners;
    };
    void Take(const PaintQuads& quads, const Area& place);
    void Compare();
    float Way(const Seen& from, const Seen& to) const;
    void Add(Area part);

    Moment before, now;  // the last picture
    std::vector<Area> parts;
    Vec2 size{0};     // of the screen
    float moved = 0;  // the longest way that anything has gone since the last picture, in pixels
    int turns = 0;    // since then
};

}  // namespace Corvane::Engine
