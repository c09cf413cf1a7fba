#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Pose.h"
#include "engine/animation/Stride.h"

namespace Corvane::Engine {

/// Calls an action on the components of the animator's object, with one number or without arguments.
struct ClipEvent {
    std::string name;
    int number = 0;
    float time = 0;  ///< in seconds at speed 1
    static void Describe(Type<ClipEvent>& type);
};

/// Animates a field of a component, of a UI rectangle or of an object.
struct ClipTrack {
    std::string child;  ///< name or path of a child of the animator's object; if empty, the object itself
    /// A field of a component, e.g. "Panel.color", "Group.alpha" or "Canvas.enabled". Or one of "Rect.at", "Rect.size",
    /// "Object.at", "Object.turn", "Object.scale", "Object.active".
    std::string field;
    /// one for each number in the field, or a single one for all, over normalised time (0 to 1)
    std::vector<Curve> curves;
    static void Describe(Type<ClipTrack>& type);
};

/// How a body moves within some time, relative to its orientation at the start: right, up and forward.
struct RootMotion {
    Vec3 translation{0};
    float yaw = 0;  ///< in degrees to the right

    /// This motion, followed by `next`.
    RootMotion Then(const RootMotion& next) const;
    /// Converts a position and heading: relative to the start of this motion before, relative to its end afterwards.
    RootMotion RelativeToEnd(const RootMotion& point) const;
    RootMotion Mirrored() const { return {{-translation.x, translation.y, translation.z}, -yaw}; }
};
RootMotion Mix(const RootMotion& from, const RootMotion& to, float t);

/// An animation clip. It defines root motion, visible poses, and the events that game rules wait for.
struct Clip {
    std::string name;
    float length = 1;  ///< in seconds at speed 1
    bool loops = false;
    std::vector<ClipEvent> events;

    /// Root motion over normalised time (0 to 1), relative to the start: units right, up and forward, and degrees to
    /// the right.
    Curve rootRight, rootUp, rootForward, rootTurn;
    /// Parameters that scale the forward motion and the turn, e.g. for the length of a run-up. With `turnBy`, mirrored
    /// states turn to the same side as others.
    std::string forwardBy, turnBy;
    Curve forwardFor;               ///< maps the value of `forwardBy` to the scale; if empty, that value is the scale
    bool goesWhereItFaces = false;  ///< root motion is relative to the current heading, not to the heading at the start
    std::vector<PoseKey> keys;
    std::optional<Stride> stride;  ///< replaces `keys` and root motion
    std::vector<ClipTrack> tracks;

    static void Describe(Type<Clip>& type);
    /// The root motion between two normalised times within one loop.
    RootMotion RootMotionBetween(float from, float to, float forwardScale = 1, float turnScale = 1) const;
    const ClipEvent* FindEvent(std::string_view event) const;
};

}  // namespace Corvane::Engine
