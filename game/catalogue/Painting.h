#pragma once

#include <functional>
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
template <class T>
class SharedRows {
public:
    SharedRows(int width, int height, std::function<T(int x, int y)> at)
        : at(std::move(at)), width(width), known(size_t(height)), made(size_t(height)) {}
    const std::vector<T>& operator[](int y) {
        std::call_once(known[size_t(y)], [&] {
            made[size_t(y)].reserve(size_t(width));
            for (int x = 0; x < width; ++x) made[size_t(y)].push_back(at(x, y));
        });
        return made[size_t(y)];
    }

private:
    std::function<T(int x, int y)> at;
    int width;
    std::vector<std::once_flag> known;
    std::vector<std::vector<T>> made;
};

}  // namespace Corvane::KeldarFootball
