#pragma once

#include "game/foundation/basics/Core.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/training/minigames/MiniGame.h"
#include "game/training/minigames/Obstacle.h"

namespace Corvane::KeldarFootball {

/// Settings that differ between courses.
struct CourseSettings {
    Vec2 bubblePosition{0};
    float speedFactor = 0.85f;
    bool hasBall = false;  ///< the runner has the ball, and must not lose it
    int initialScore = 0;  ///< initial number of points
    int cameraMode = Core::CameraModeHigherNoTiltWithOffset;
    float maxCameraShift = 0;  ///< maximum distance that the camera target follows a runner to the far side
};

/// Base class of obstacle course games. The player loses time or points by touching a forbidden zone, and fails the
/// attempt by touching a border or a closed gate.
class ObstacleCourse : public MiniGame {
public:
    explicit ObstacleCourse(const CourseSettings& settings) : settings(settings) {}
    static void Describe(Type<ObstacleCourse>& type);

    void Init(const PratciseDefinition& level) override;
    void Restart(bool isFirstAttempt) override;
    void CheckFlags(bool isGoal, bool isBehindGoal, bool isOut) override;
    void UpdateProgress(PratciseCheckpoint& zone, Object& other) override;
    void Update() override;

protected:
    static constexpr int kFinishZone = 2;

    SoccerPlayer& Runner() const { return *players[0]; }
    const std::vector<Ref<Obstacle>>& Obstacles() const { return obstacles; }
    static Obstacle& ObstacleOf(const PratciseCheckpoint& zone) { return *zone.GetObject().GetInParents<Obstacle>(); }
    /// Marks a zone as used, so that touching it again has no effect.
    static void MarkAsUsed(PratciseCheckpoint& zone);
    /// Deducts time or points for a mistake, or fails the attempt in a challenge ranked by attempts.
    void PenalizeMistake(Vec3 position);
    /// Called every frame while an attempt is running.
    virtual void UpdateAttempt() { UpdateClock(); }
    void OnAttemptEnded(bool isSuccess) override;

private:
    void CollectZone(PratciseCheckpoint& zone);
    void UpdateCameraTarget();
    /// Labels the buttons "sprint" and "shoot", even if the runner doesn't have the ball. Call every frame, because the
    /// controls also update these labels.
    void UpdateButtonLabels() const;

    const CourseSettings settings;
    Ref<Object> startPoint, cameraTarget;
    Ref<PratciseCheckpoint> finishZone;
    std::vector<Ref<Obstacle>> obstacles;
    float initialCameraZ = 0;  // initial z of the camera target
    int maxScore = 0, pointsLost = 0;
};

}  // namespace Corvane::KeldarFootball
