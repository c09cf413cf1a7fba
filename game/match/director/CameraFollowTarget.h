#pragma once

#include "engine/scene/Camera.h"
#include "game/foundation/basics/GameTypes.h"

namespace Corvane::KeldarFootball {

enum class CameraFollowType {
    Static,    ///< stands still and turns towards its target, if any
    Moving,    ///< moves along with its target
    Animated,  ///< moves along a predefined path
    Relative,  ///< the caller sets position and heading
};

/// The settings of a camera mode. Modes are stored in the order of the Core::CameraMode… constants.
struct CameraMode {
    static void Describe(Type<CameraMode>& type);

    CameraFollowType type = CameraFollowType::Moving;
    /// The camera's offset from its target. For a Static camera, this is its world position instead. For a Relative
    /// camera, only the height is used, except in SwitchToKickView.
    Vec3 distanceOffset{0, 24, -46};
    Vec3 rotationOffset{28, 0, 0};  ///< Euler angles in degrees
    bool useClamp = false;
    Vec3 clampMin{0}, clampMax{0};  ///< limits of the camera's x and z
    bool useTilt = false;  ///< in a match, applies CameraShiftForAttack, CameraShiftForLongBall and ExtraCameraDistance
    float fieldOfView = 0;   ///< 0 for the default
    bool ballFocus = false;  ///< follows the ball or its owner

    /// A keyframe on the path of an Animated camera.
    struct Keyframe {
        static void Describe(Type<Keyframe>& type);
        float time = 0;  ///< in seconds
        Vec3 position{0}, rotation{0};
    };
    std::vector<Keyframe> path;
};

/// The camera's position and heading for a set piece. The camera stands behind the ball and to its right, so that the
/// taker doesn't hide the ball or the goal.
struct KickView {
    Vec3 position{0};
    float yaw = 0;
    static KickView BehindBall(Vec3 ball, float heading, Vec3 offset);
};

/// Moves the main camera according to the current mode. In a match, this is the default camera, which is used unless
/// VirtualCameraManager shows another one.
class CameraFollowTarget : public Component {
public:
    static void Describe(Type<CameraFollowTarget>& type);

    Event<const CameraMode&, int> CameraChanged;
    Event<int> AnimationFinished;  ///< raised with the index of the mode whose path has ended

    /// Switches to the mode at `index`. Does nothing if the index is out of range.
    void SwitchCameraMode(int index);
    int CurrentModeIndex() const { return selectedModeIndex; }
    const CameraMode& CurrentMode() const { return modes[size_t(selectedModeIndex)]; }
    /// Sets the object to follow, or nullptr to follow the ball. Ignored if `canChangeTarget` is false. Switching to
    /// another mode may reset the target.
    void SetTarget(const Object* newTarget);
    const Object* CurrentTarget() const { return target; }
    bool canChangeTarget = true;

    /// Sets the camera's position and yaw. Ignored unless the current mode is Relative.
    void SetPositionAndRotation(Vec3 position, float yaw);
    /// Switches to the mode at `modeIndex`, whose type must be Relative. Places the camera behind the ball, looking in
    /// the direction of the kick.
    void SwitchToKickView(int modeIndex, Vec3 ballPosition, float kickHeading);

    /// Moves the camera to its target position immediately, without smoothing.
    void ForceUpdate() { UpdatePosition(true); }
    /// Stops the camera until the mode changes.
    void Freeze() { isFrozen = true; }
    /// Limits the camera's position to a box during open play.
    void SetupClampByField(Vec3 min, Vec3 max);

    void OnCreate() override;
    void OnStart() override;
    void LateUpdate() override;

private:
    void SetupCamera();
    void UpdatePosition(bool instant);
    void LookAtTarget();
    void FollowTarget(bool instant);
    void CoastToStop();
    void AdvanceAlongPath();
    void ApplyPathPosition();
    void UpdateBallExitPosition();
    /// The point that the camera follows, or nullopt if there is none. If `instant` is true, a target set by SetTarget
    /// takes precedence over the footballer who has the ball.
    std::optional<Vec3> FollowedPoint(bool instant) const;
    Vec3 CameraPositionFor(Vec3 point) const;
    float ExtraCameraDistance(Vec3 point) const;
    /// How far the camera should shift along x towards the goal that is being attacked.
    float CameraShiftForAttack() const;
    /// How far the camera should shift along x towards the landing point of a long ball.
    float CameraShiftForLongBall() const;

    std::vector<CameraMode> modes;
    std::optional<Vec3> playOffset;  // replaces the `distanceOffset` of CameraModeDefault
    float defaultFieldOfView = 45;
    float tiltMaxDistance = 9, smoothTime = 0.25f, smoothMaxSpeed = 200;

    int selectedModeIndex = 0;
    Ref<const Object> target;
    Ref<Camera> camera;
    std::optional<Vec3> ballExitPosition;  // where the ball left the pitch, if it did
    Vec3 smoothVelocity{0};
    float currentCameraShift = 0;  // towards the goal under attack or the landing point of a long ball; 0 after a jump
    float pathTime = 0;
    bool isFrozen = false, isPathOver = false;
};

}  // namespace Corvane::KeldarFootball
