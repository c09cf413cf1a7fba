#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Shows whether the current cycle of daily challenges awards double points.
class DoubleRewardsBadge : public Component {
public:
    static void Describe(Type<DoubleRewardsBadge>& type);
    void Show(bool isActive) const;

private:
    Ref<Text> text;
    Ref<Panel> badge;
    std::string activeLook, inactiveLook;
};

}  // namespace Corvane::KeldarFootball
