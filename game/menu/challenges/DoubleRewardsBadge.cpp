#include "game/menu/challenges/DoubleRewardsBadge.h"

#include "game/foundation/texts/Loc.h"

namespace Corvane::KeldarFootball {

namespace {
const ComponentRegistration<DoubleRewardsBadge> kDoubleRewardsBadge;
constexpr Color kActive = Color::FromHex(0x3ae6a0), kInactive = Color::FromHex(0xff6b7c);
}  // namespace

void DoubleRewardsBadge::Describe(Type<DoubleRewardsBadge>& type) {
    type.Fields<&DoubleRewardsBadge::text, &DoubleRewardsBadge::badge, &DoubleRewardsBadge::activeLook,
                &DoubleRewardsBadge::inactiveLook>();
}

void DoubleRewardsBadge::Show(bool isActive) const {
    text->SetContent(Loc::Get(isActive ? "challenge_bonus_active" : "challenge_bonus_inactive"));
    text->color = isActive ? kActive : kInactive;
    badge->SetStyleName(isActive ? activeLook : inactiveLook);
}

}  // namespace Corvane::KeldarFootball
