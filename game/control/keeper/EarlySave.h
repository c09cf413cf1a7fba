#pragma once

#include "engine/animation/Pose.h"
#include "game/pitch/footballer/ProceduralAnimation.h"

namespace Corvane::Engine {
class FootPlacement;
class Object;
struct Clip;
}  // namespace Corvane::Engine

namespace Corvane::KeldarFootball {

/// Displays a goalkeeper's save before it starts. It doesn't affect the gameplay.
///
/// Goalkeepers react late on purpose, because players would otherwise score too few goals. If they stood still
/// meanwhile, they would seem to ignore the ball. So the displayed body hops and crouches when the ball is kicked, and
/// then dives as early as possible without touching the ball. The actual save catches up later.
class EarlySave {
public:
    /// The save that will be played. Times are in seconds.
    struct ActualSave {
        const ProceduralAnimation* save = nullptr;
        Vec3 stretch{1};  ///< scale of its movement until the hands reach the path of the ball
        float delay = 0;  ///< time until it starts
        float speed = 1;  ///< playback speed
    };
    /// A ball that will pass the goalkeeper, in his local space.
    struct PassingBall {
        Vec3 position{0}, velocity{0};
        float time = 0;  ///< seconds until the ball reaches `position`
    };
    /// Starts to display the save. If it will clearly miss the ball, another dive to the same side may be displayed,
    /// which passes above or below the ball.
    void Start(const StateTable& table, const ProceduralAnimations& saves, const ActualSave& actual,
               const PassingBall& ball);
    /// Displays a dive after a ball that has already passed the goalkeeper.
    void DiveAfterBall(const StateTable& table, const ProceduralAnimation& save);
    /// The displayed save, or nullptr.
    const ProceduralAnimation* DisplayedSave() const { return dive.save; }

    /// Advances the displayed save. Call every frame. `actualTime` is the clip time of the actual save in seconds, or 0
    /// if it isn't playing. `isCancelled` is true if it won't be played. `hasBall` is true if the goalkeeper has the
    /// ball, so that his hands must be displayed where they actually are.
    void Update(float actualTime, bool isCancelled, bool hasBall, const Object& body, float seconds);
    /// Call when the actual save moves the goalkeeper. The displayed body doesn't follow, because it moves by itself.
    void CompensateMovement(Vec3 movement) {
        if (dive.save) offset -= movement;
    }
    void ApplyTo(FootPlacement& display) const;

private:
    /// A save, and which part of it to display when. Times are in seconds.
    struct Dive {
        const ProceduralAnimation* save = nullptr;
        const Clip* clip = nullptr;
        bool isMirrored = false;
        Vec3 stretch{1};
        float ballTime = 0;    // time from the start until the ball passes
        float timeAtBall = 0;  // clip time to display at that moment

        float CrouchTime() const;
        float MaxSpeed() const;
        float ClipTimeAt(float time) const;
        Pose PoseAt(float clipTime) const;
        bool IsLyingAt(float clipTime) const;
        Vec3 MovementAt(float clipTime) const;
        float GapToBall(const PassingBall& ball, const auto& clipTimeAt) const;
        void PlanFor(const PassingBall& ball);
    };
    static Dive MakeDive(const StateTable& table, const ProceduralAnimation& save, Vec3 stretch);
    void Display(const Dive& next);
    void HandOver(float actualTime);

    Dive dive;
    const ProceduralAnimation* actualSave = nullptr;  // nullptr if the dive doesn't lead to it
    float elapsed = 0, clipTime = 0;                  // in seconds
    bool isFading = false;                            // the dive gives way to the actual pose
    float weight = 0;                                 // how far the dive replaces the actual pose, 0 to 1
    Vec3 lastPosition{0};                             // of the actual body
    Vec3 offset{0};                                   // from the actual to the displayed position, in world space
    Pose previousPose;                                // the displayed pose when the dive replaced another one
    float previousWeight = 0;                         // how far `previousPose` is still displayed, 0 to 1
};

}  // namespace Corvane::KeldarFootball
