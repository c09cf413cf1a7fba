#pragma once

#include <array>
#include <mutex>

#include "engine/content/Picture.h"

namespace Corvane::KeldarFootball {

// Helpers for generating kit and ball textures. Shapes are signed distances to their edges (positive inside), so that
// edges can be antialiased.

/// The colour of outlines and small marks.
inline constexpr Color kInk = Color::Hex(0x0b1a32);

/// Blends `paint` over `color`, as far as the shape covers the pixel.
inline void Cover(Color& color, const Color& paint, float distance, float pixel) {
    const float share = distance / pixel + 0.5f;
    if (share <= 0) return;
    const Color full{paint.r, paint.g, paint.b, std::max(color.a, paint.a)};
    color = share >= 1 ? full : Lerp(color, full, share);
}

/// Sets every pixel to `colorAt(x, y)`. Yields after each row.
template <class ColorAt>
Task<std::shared_ptr<const Picture>> Paint(std::shared_ptr<Picture> picture, ColorAt colorAt) {
    for (int y = 0; y < picture->height; ++y) {
        for (int x = 0; x < picture->width; ++x) picture->Set(x, y, colorAt(x, y));
        co_await Yield();
    }
    co_return picture;
}

/// Per-pixel values that many images share. Each row is computed by the first thread that needs it.
template <class T, int rows>
class SharedRows {
public:
    explicit SharedRows(T (*at)(int x, int y), int width) : at(at), width(width) {}
    const std::vector<T>& operator[](int y) {
        std::call_once(known[size_t(y)], [&] {
            for (int x = 0; x < width; ++x) made[size_t(y)].push_back(at(x, y));
        });
        return made[size_t(y)];
    }

private:
    T (*at)(int x, int y);
    int width;
    std::array<std::once_flag, rows> known;
    std::array<std::vector<T>, rows> made;
};

}  // namespace Corvane::KeldarFootball
