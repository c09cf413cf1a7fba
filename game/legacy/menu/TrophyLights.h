#pragma once

#include "engine/ui/Widgets.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

/// Makes the lights of a trophy shelf twinkle. Now and then, a random light grows and shrinks again.
class TrophyLights : public Component {
public:
    static void Describe(Type<TrophyLights>&) {}
    void AddLight(Object& light);
    void Update() override;

private:
    void PickLight();

    std::vector<Ref<Object>> lights;
    Ref<Object> currentLight;
    float scale = 0;
    bool isGrowing = true;
};

}  // namespace Corvane::KeldarFootball
