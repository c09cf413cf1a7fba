#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Pose.h"
#include "engine/animation/Stride.h"

namespace Corvane::Engine {

/// An animation event. When playback reaches `time`, the function `name` is called on the components of the animator's
/// object.
struct ClipEvent {
    std::string name;
    int number = 0;
    float time = 0;  ///< in seconds from the start of the clip, at speed 1
    static void Describe(Type<ClipEvent>& type);
};

/// An animation track for a single field, e.g. the colour of a panel or the position of an object.
struct ClipTrack {
    std::string child;  ///< name or path of the animated child; if empty, the animator's own object
    /// The animated field: either a field of a component, such as "Panel.color", "Group.alpha" or "Canvas.enabled", or
    /// one of "Rect.at", "Rect.size", "Object.at", "Object.turn", "Object.scale" and "Object.active".
    std::string field;
    /// One curve per component of the field's value (e.g. x and y), or a single curve for all of them. Times are
    /// normalised (0 to 1).
    std::vector<Curve> curves;
    static void Describe(Type<ClipTrack>& type);
};

/// The displacement and rotation of a body over a period of time. The displacement (right, up, forward) is relative to
/// the body's initial orientation.
struct RootMotion {
    Vec3 translation{0};
    float yaw = 0;  ///< in degrees, positive to the right

    /// This motion followed by `next`, combined into a single motion.
    RootMotion Then(const RootMotion& next) const;
    /// Converts a position and heading from the body's local space before this motion to its local space after the
    /// motion.
    RootMotion RelativeToEnd(const RootMotion& point) const;
    RootMotion Mirrored() const { return {{-translation.x, translation.y, translation.z}, -yaw}; }
};
RootMotion Mix(const RootMotion& from, const RootMotion& to, float t);

/// An animation clip: root motion, poses, animated fields and events.
struct Clip {
    std::string name;
    float length = 1;  ///< in seconds at speed 1
    bool loops = false;
    std::vector<ClipEvent> events;

    /// Root motion relative to the start of the clip, over normalised time (0 to 1). `rootTurn` is in degrees, positive
    /// to the right.
    Curve rootRight, rootUp, rootForward, rootTurn;
    /// Names of the parameters that scale the forward motion and the turn, e.g. to adjust the length of a run-up. If
    /// `turnParameter` is set, the turn isn't mirrored in mirrored states.
    std::string forwardParameter, turnParameter;
    Curve forwardScaleCurve;  ///< maps the value of `forwardParameter` to a scale; if empty, the value itself is the
                              ///< scale
    bool isMotionAlongHeading = false;  ///< root motion is relative to the current heading instead of the initial one
    std::vector<PoseKey> keys;
    std::optional<Stride> stride;  ///< procedural walk or run that replaces `keys` and root motion
    std::vector<ClipTrack> tracks;

    static void Describe(Type<Clip>& type);
    /// The root motion between two normalised times in the same loop. `forwardScale` and `turnScale` are factors for
    /// the forward motion and the turn.
    RootMotion RootMotionBetween(float startTime, float endTime, float forwardScale = 1, float turnScale = 1) const;
    const ClipEvent* FindEvent(std::string_view eventName) const;
};

}  // namespace Corvane::Engine
