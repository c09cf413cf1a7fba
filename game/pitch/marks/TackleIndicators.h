#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shows one of two markers on the grass under a footballer: `tackler` if the player controls him, or `tacklee` if the
/// player is about to tackle him.
class TackleIndicators : public Component {
public:
    static void Describe(Type<TackleIndicators>& type);
    void SetIsTackler(bool on) { Show(tackler, tacklee, on); }
    void SetIsTacklee(bool on) { Show(tacklee, tackler, on); }
    void Hide();

private:
    static void Show(Object* indicator, Object* other, bool on);
    Ref<Object> tackler, tacklee;
};

}  // namespace Corvane::KeldarFootball
