#pragma once

#include "engine/content/Font.h"

namespace Corvane::Engine {

/// A line of text to paint onto a picture. Must be created on the main thread, because fonts aren't thread-safe.
class TextLine {
public:
    TextLine() = default;
    TextLine(const Font& font, std::string_view text);

    bool IsEmpty() const { return glyphs.empty(); }
    float Width() const { return width; }  ///< at font size 1
    /// Computes the distance fields of all glyphs. Must be called before SampleDistanceField. Can run on a worker
    /// thread.
    Task<> PrepareDistanceFields();
    /// The signed distance to the text's outline at each sample point, at font size 1 (positive inside). `sortedXs` are
    /// the x coordinates of the points in ascending order, measured from the start of the line. All points have the
    /// same `height` above the baseline.
    std::vector<float> SampleDistanceField(std::span<const float> sortedXs, float height) const;

private:
    struct PositionedGlyph {
        const Glyph* glyph;
        float originX, minX, maxX;                            // start and horizontal bounds
        const std::vector<uint8_t>* distanceField = nullptr;  // set by PrepareDistanceFields; nullptr for a space
        void MergeDistanceField(std::span<const float> xs, float height, std::span<float> distances) const;
    };
    std::vector<PositionedGlyph> glyphs;
    float width = 0;
};

}  // namespace Corvane::Engine
