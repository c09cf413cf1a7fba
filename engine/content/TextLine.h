#pragma once

#include "engine/content/Font.h"

namespace Corvane::Engine {

/// A line of text for painting on pictures. Create it before a worker uses it, because fonts load glyphs on first use.
class TextLine {
public:
    TextLine() = default;
    TextLine(const Font& font, std::string_view text);

    bool IsEmpty() const { return letters.empty(); }
    float Width() const { return width; }  ///< at font size 1
    /// Computes the glyph shapes for Distances. Call it once, on the painting thread.
    Task<> PrepareShapes();
    /// Distances from the letters' outlines at font size 1: positive inside, negative outside. `places` are ascending x
    /// coordinates from the start of the line, `height` is their common height above the baseline.
    std::vector<float> Distances(std::span<const float> places, float height) const;

private:
    struct Letter {
        const Glyph* glyph;
        float x, left, right;                         // start and horizontal bounds
        const std::vector<uint8_t>* field = nullptr;  // set by Draw; nullptr for a space
        void Measure(std::span<const float> places, float height, std::span<float> distances) const;
    };
    std::vector<Letter> letters;
    float width = 0;
};

}  // namespace Corvane::Engine
