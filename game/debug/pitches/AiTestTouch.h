#pragma once

#include "game/debug/pitches/RegionInfoDebug.h"

namespace Corvane::KeldarFootball {

class RegionsUI;
namespace AI::v2 {
class AiTest;
}

/// Handles touches in the AI test scene. A tap on a footballer gives him the ball. A tap on the pitch shows the details
/// of a grid cell, if the overlay is visible.
class AiTestTouch : public Component {
public:
    static void Describe(Type<AiTestTouch>& type);

    void Update() override;

private:
    void OnTouch(Vec2 screenPoint);
    void ShowSelectedRegion();

    Ref<AI::v2::AiTest> aiTest;
    Ref<RegionsUI> overlay;
    Ref<Object> detailsContainer;
    Ref<RegionWeightInfoDebug> infoDebug;
    Ref<RegionFlagsInfoDebug> flagsDebug;
    std::optional<Vec3> selectedWorldPoint;  // a point in the selected cell
};

}  // namespace Corvane::KeldarFootball
