#pragma once

#include <unordered_map>

#include "engine/content/Font.h"

namespace Corvane::Engine {

/// One texture with the distance fields of all letters that were met.
class LetterAtlas {
public:
    LetterAtlas();
    ~LetterAtlas();
    LetterAtlas(const LetterAtlas&) = delete;
    LetterAtlas& operator=(const LetterAtlas&) = delete;

    /// Where a letter lies in the texture.
    const Area& Find(const Glyph& glyph);
    /// True once after it was full and began anew: what was found before lies elsewhere now.
    bool HasMoved() { return std::exchange(hasMoved, false); }
    void Bind() const;

private:
    unsigned texture = 0;
    int nextX = 0, nextY = 0, rowHeight = 0;
    bool hasMoved = false;
    std::unordered_map<const Glyph*, Area> places;
};

}  // namespace Corvane::Engine
