#pragma once

#include "engine/content/Picture.h"
#include "game/foundation/basics/Core.h"

namespace Corvane::KeldarFootball {

/// Draws the football as a light sphere with dark patches, or with a cover texture.
class BallAppearance : public Component {
public:
    static void Describe(Type<BallAppearance>& type);
    void OnCreate() override;

    /// Tints the ball, unless it has a cover.
    void SetTint(Color tint);
    /// Wraps a texture such as "balls/3/cover" around the ball, as soon as it has been loaded.
    void SetCover(const Asset<Picture>& cover);

private:
    Routine ApplyCover(Asset<Picture> cover);

    float radius = 0.43f;
    Color leather = Color::FromHex(0xfafcff), patches = Color::FromHex(0x1c2440);
    Color outline = Core::OutlineColorGame;
};

}  // namespace Corvane::KeldarFootball
