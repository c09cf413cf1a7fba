#include "game/menu/challenges/DoublePointsBadge.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DoublePointsBadge> kDoublePoints;
constexpr Color kActive = Color::FromHex(0x3ae6a0), kInactive = Color::FromHex(0xff6b7c);
}  // namespace

void DoublePointsBadge::Describe(Type<DoublePointsBadge>& type) {
    type.Fields<&DoublePointsBadge::text, &DoublePointsBadge::badge, &DoublePointsBadge::activeLook,
                &DoublePointsBadge::inactiveLook>();
}

void DoublePointsBadge::Show(bool isActive) const {
    text->SetContent(Loc::Get(isActive ? "challenge_bonus_active" : "challenge_bonus_inactive"));
    text->color = isActive ? kActive : kInactive;
    badge->SetStyleName(isActive ? activeLook : inactiveLook);
}

}  // namespace Corvane::KeldarFootball
