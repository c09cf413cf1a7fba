#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// The two markers on the grass under a footballer: the player controls him, or is about to tackle him. Never both.
class TackleIndicators : public Component {
public:
    static void Describe(Type<TackleIndicators>& type);
    void SetIsTackler(bool on) { Show(tackler, tacklee, on); }
    void SetIsTacklee(bool on) { Show(tacklee, tackler, on); }
    void Hide();

private:
    static void Show(Object* mark, Object* other, bool on);
    Ref<Object> tackler, tacklee;
};

}  // namespace Corvane::KeldarFootball
