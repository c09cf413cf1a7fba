/*
 * Generates square textures that repeat without seams, from random strokes and smooth noise.
 * Patterns are built as layers of floats around 0.5, and Paint then packs three layers into the
 * colour channels of a picture. The layers of a texture share one random generator, so adding or
 * reordering calls changes the patterns that follow.
 */
#include "engine/draw/Tiles.h"

#include "engine/base/Random.h"

namespace Corvane::Engine {

namespace {

constexpr int kTileSize = 256;
using Layer = std::vector<float>;  // one value per pixel

// Wraps coordinates around the tile, so -3 becomes 253 and 256 becomes 0. The bit mask needs a
// power of two as kTileSize.
size_t PixelAt(int x, int y) { return size_t((y & (kTileSize - 1)) * kTileSize + (x & (kTileSize - 1))); }

/// Draws random blades of grass: short, mostly upright strokes that are lighter or darker than the background.
Layer Blades(Random& random) {
    constexpr int kStrokes = 9000;
    Layer layer(size_t(kTileSize) * kTileSize, 0.5f);
    for (int i = 0; i < kStrokes; ++i) {
        const Vec2 start{random.Range(0.0f, float(kTileSize)), random.Range(0.0f, float(kTileSize))};
        const float lean = random.Range(-0.5f, 0.5f), shade = random.Range(0.1f, 0.9f);
        const int length = random.Range(4, 11);
        for (int step = 0; step < length; ++step) {
            float& pixel = layer[PixelAt(int(start.x + lean * float(step)), int(start.y) + step)];
            // Later strokes mostly hide earlier ones: 0.5 under a shade of 0.9 becomes 0.78.
            pixel = std::lerp(pixel, shade, 0.7f);
        }
    }
    return layer;
}

/// Adds value noise: random heights on a grid of `cells` x `cells`, smoothly interpolated.
void AddHills(Layer& layer, Random& random, int cells, float strength) {
    std::vector<float> heights(size_t(cells) * size_t(cells));
    for (float& height : heights) height = random.NextFloat() - 0.5f;
    // The modulo makes the grid line after the last one equal to the first, so that opposite edges
    // of the tile match.
    const auto at = [&](int x, int y) { return heights[size_t((y % cells) * cells + x % cells)]; };
    std::vector<float> row(size_t(cells) + 1);  // heights of the grid columns at one row of pixels
    constexpr auto place = [](int pixel, int count) { return float(pixel) * (float(count) / kTileSize); };
    for (int y = 0; y < kTileSize; ++y) {
        const int above = int(place(y, cells));
        const float down = SmoothStep(place(y, cells) - float(above));
        for (int column = 0; column <= cells; ++column) {
            // Blending vertically once per pixel row leaves only one horizontal blend per pixel.
            // The extra entry at the end serves as the right neighbour of the last column.
            row[size_t(column)] = std::lerp(at(column, above), at(column, above + 1), down);
        }
        for (int x = 0; x < kTileSize; ++x) {
            const auto column = size_t(place(x, cells));
            const float right = SmoothStep(place(x, cells) - float(column));
            layer[PixelAt(x, y)] += strength * std::lerp(row[column], row[column + 1], right);
        }
    }
}

std::shared_ptr<const Picture> Paint(const Layer& red, const Layer& green, const Layer& blue) {
    auto tile = std::make_shared<Picture>(kTileSize, kTileSize);
    tile->isTileable = true;
    // Hills can push a value out of range, e.g. 0.5 + 0.4 + 0.25 = 1.15 for the grass patches,
    // which wouldn't fit into a byte.
    const auto byte = [](float share) { return uint8_t(std::lround(Clamp01(share) * 255)); };
    for (size_t i = 0; i < red.size(); ++i) {
        const uint8_t pixel[] = {byte(red[i]), byte(green[i]), byte(blue[i]), 255};
        std::ranges::copy(pixel, &tile->pixels[i * 4]);
    }
    return tile;
}

}  // namespace

std::shared_ptr<const Picture> MakeGrassTexture() {
    Random random(11);
    const Layer blades = Blades(random);
    // `wear` copies the flat layer before any hills are added to `patches`.
    Layer patches(blades.size(), 0.5f), wear = patches;
    AddHills(patches, random, 5, 0.8f);
    AddHills(patches, random, 11, 0.5f);
    AddHills(wear, random, 24, 0.8f);
    AddHills(wear, random, 60, 0.6f);
    return Paint(blades, patches, wear);
}

std::shared_ptr<const Picture> MakeCloudTexture() {
    Random random(3);
    Layer clouds(size_t(kTileSize) * kTileSize, 0.5f);
    AddHills(clouds, random, 8, 0.6f);
    AddHills(clouds, random, 18, 0.28f);
    AddHills(clouds, random, 41, 0.12f);
    // Raises the contrast: before smoothing, 0.48 maps to 0, 0.63 to 0.5 and 0.78 to 1.
    for (float& cover : clouds) cover = SmoothStep((cover - 0.48f) / 0.3f);
    return Paint(clouds, clouds, clouds);
}

}  // namespace Corvane::Engine
