#pragma once

#include "engine/content/Font.h"

namespace Corvane::Engine {

/// A line of letters, for whoever paints pictures. Fonts read their glyphs when they are first asked for, so it is made
/// before a worker paints with it.
class Lettering {
public:
    Lettering() = default;
    Lettering(const Font& font, std::string_view text);

    bool IsEmpty() const { return letters.empty(); }
    float Width() const { return width; }  ///< at size 1
    /// Makes the shapes that Distance reads: once, by whoever paints.
    Task<> Draw();
    /// How far inside the letters some places are, below 0 outside; at size 1, from where the line begins that they
    /// stand on. All are at one height above it, each further along than the last.
    std::vector<float> Distances(std::span<const float> places, float height) const;

private:
    struct Letter {
        const Glyph* glyph;
        float x, left, right;                         // where it begins, and what it covers
        const std::vector<uint8_t>* field = nullptr;  // none for a space, which has no size
        void Measure(std::span<const float> places, float height, std::span<float> distances) const;
    };
    std::vector<Letter> letters;
    float width = 0;
};

}  // namespace Corvane::Engine
