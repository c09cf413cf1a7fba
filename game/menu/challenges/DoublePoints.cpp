#include "game/menu/challenges/DoublePoints.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DoublePoints> kDoublePoints;
constexpr Color kActive = Color::FromHex(0x3ae6a0), kInactive = Color::FromHex(0xff6b7c);
}  // namespace

void DoublePoints::Describe(Type<DoublePoints>& type) {
    type.Fields<&DoublePoints::text, &DoublePoints::badge, &DoublePoints::activeLook, &DoublePoints::inactiveLook>();
}

void DoublePoints::Show(bool isActive) const {
    text->SetContent(Loc::Get(isActive ? "challenge_bonus_active" : "challenge_bonus_inactive"));
    text->color = isActive ? kActive : kInactive;
    badge->SetStyleName(isActive ? activeLook : inactiveLook);
}

}  // namespace Corvane::KeldarFootball
