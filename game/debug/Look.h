#pragma once

#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

class CameraFollowTarget;
class Weather;

/// A camera position with a name.
struct LookView {
    static void Describe(Type<LookView>& type);
    std::string name;
    Vec3 at{0};
    Vec2 turn{0};           ///< pitch (positive is down) and yaw, in degrees
    float fieldOfView = 0;  ///< 0 to ignore this view and keep the open-play camera
};

/// Shows a still scene of a match, for comparing screenshots. The scene "look/crowd" shows the view "crowd",
/// "look/crowd-SnowyDay" shows it in that weather, and "look/crowd-night" on a clear night.
class Look : public Component {
public:
    static void Describe(Type<Look>& type);
    void OnStart() override;

private:
    void Show(const LookView& view) const;
    Routine ReportView(std::string name);

    std::vector<LookView> views;
    Ref<CameraFollowTarget> eye;
    Ref<Object> man, ball;  ///< a footballer, and the ball at his feet
    Ref<Weather> weather;
};

}  // namespace Corvane::KeldarFootball
