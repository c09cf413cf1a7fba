#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class CameraFollowTarget;
class Weather;

/// A camera position with a name.
struct CameraView {
    static void Describe(Type<CameraView>& type);
    std::string name;
    Vec3 at{0};
    Vec2 turn{0};           ///< pitch (positive is down) and yaw, in degrees
    float fieldOfView = 0;  ///< 0 to ignore this view and keep the open-play camera
};

/// Shows a static view of a match, for screenshot comparisons. The scene "look/crowd" shows the view named "crowd". A
/// suffix selects the weather, as in "look/crowd-SnowyDay", or a clear night, as in "look/crowd-night".
class MatchStill : public Component {
public:
    static void Describe(Type<MatchStill>& type);
    void OnStart() override;

private:
    void Show(const CameraView& view) const;
    Routine ReportView(std::string name);

    std::vector<CameraView> views;
    Ref<CameraFollowTarget> followCamera;
    Ref<Object> man, ball;  ///< a footballer, and the ball at his feet
    Ref<Weather> weather;
};

}  // namespace Corvane::KeldarFootball
