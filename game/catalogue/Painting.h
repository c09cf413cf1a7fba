#pragma once

#include <array>
#include <mutex>

#include "engine/content/Picture.h"

namespace Corvane::KeldarFootball {

// What painters of kits and balls share. Shapes are distances from their edges, more than 0 inside, so that edges come
// out smooth.

/// Of outlines and small marks.
inline constexpr Color kInk = Color::Hex(0x0b1a32);

/// Paints over a colour, as far as a shape covers the pixel.
inline void Cover(Color& color, const Color& paint, float distance, float pixel) {
    const float share = distance / pixel + 0.5f;
    if (share <= 0) return;
    const Color full{paint.r, paint.g, paint.b, std::max(color.a, paint.a)};
    color = share >= 1 ? full : Lerp(color, full, share);
}

/// Paints each pixel of a picture, and can rest after every row.
template <class ColorAt>
Task<std::shared_ptr<const Picture>> Paint(std::shared_ptr<Picture> picture, ColorAt colorAt) {
    for (int y = 0; y < picture->height; ++y) {
        for (int x = 0; x < picture->width; ++x) picture->Set(x, y, colorAt(x, y));
        co_await Rest();
    }
    co_return picture;
}

/// Rows of something that is the same in many pictures. Whoever needs a row first works it out.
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
