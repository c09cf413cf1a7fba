#include "game/catalogue/Balls.h"

#include <charconv>

namespace Corvane::KeldarFootball {

namespace {

/// The generator for a ball's image: an icon if `name` is "3", or a texture if it is "3/cover". Returns nullptr if
/// there is no such ball.
AssetFactory<Picture> CreateFactory(std::string_view name) {
    int id = 0;
    name.remove_prefix(size_t(std::from_chars(name.data(), name.data() + name.size(), id).ptr - name.data()));
    const auto* balls = Database::Find<BallDatabase>();
    const BallDesign* ball = balls ? balls->GetBallById(id) : nullptr;
    if (!ball) return nullptr;
    if (name.empty()) return [ball = *ball] { return MakeBallIcon(ball); };
    if (name == "/cover") return [ball = *ball] { return MakeBallTexture(ball); };
    return nullptr;
}

Vec2 Measure(std::string_view name) {
    if (!CreateFactory(name)) return Vec2(0);
    return name.ends_with("/cover") ? kBallTextureSize : kBallIconSize;
}

const PainterRegistration kPainter("balls", {&Measure, &CreateFactory});

}  // namespace

void BallDesign::Describe(Type<BallDesign>& type) {
    type.Fields<&BallDesign::id, &BallDesign::pattern, &BallDesign::leather, &BallDesign::secondaryColor,
                &BallDesign::accentColor>();
}

const BallDesign* BallDatabase::GetBallById(int id) const {
    const auto found = std::ranges::find(balls, id, &BallDesign::id);
    return found == balls.end() ? nullptr : &*found;
}

}  // namespace Corvane::KeldarFootball
