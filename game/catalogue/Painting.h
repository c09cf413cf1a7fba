#pragma once

#include "engine/base/Math.h"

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

}  // namespace Corvane::KeldarFootball
