#pragma once

#include <span>

#include "engine/ui/Paint.h"

namespace Corvane::Engine {

/// Finds out where canvases of the screen look other than in the last picture.
class Changes {
public:
    /// Takes the next picture: its canvases, one over the other, and the pictures in them that never stand still.
    /// Answers areas of the screen, in whole pixels. None if all looks as before.
    std::span<const Area> Find(std::span<const CanvasPaint* const> canvases, std::span<const Picture* const> moving,
                               Vec2 screen);
    /// Makes the next picture new everywhere.
    void Forget() { size = Vec2(0); }

private:
    struct Seen {
        uint64_t look;  // a number that stays the same as long as it looks the same
        Area place;
    };
    void Compare();
    void Add(Area part);

    std::vector<Seen> before, now;  // in the order of drawing
    std::vector<Area> parts;
    Vec2 size{0};  // of the screen
};

}  // namespace Corvane::Engine
