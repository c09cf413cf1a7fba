#pragma once

#include "engine/animation/Shots.h"
#include "game/match/crew/DisplayRecord.h"
#include "game/match/director/MatchCrew.h"

namespace Corvane::KeldarFootball {

/// Replaces the follow camera with special cameras for goals, for the kick-off after a goal, and for reactions after
/// the match. Their IDs are the Core::VirtualCamera… constants.
class VirtualCameraManager : public Component, public MatchCrew {
public:
    static void Describe(Type<VirtualCameraManager>& type);

    struct StationaryCamera {
        static void Describe(Type<StationaryCamera>& type);
        int id = 0;
        Ref<VirtualCamera> camera;
        float blendTime = 0;  ///< duration of the blend to this camera, in seconds
    };

    bool SwitchCamera(int cameraId) override;
    void OnGoalScored(const GoalReport& report) override;
    void OnGoalCelebrationStarted(SoccerPlayer& scorer, bool isOwnGoal) override;
    std::vector<Vec3> GoalCameraPositions() override;
    void OnGoalCelebrationEnded() override;
    void SwitchToReactionCamera(SoccerPlayer& footballer, float distance) override;
    bool IsShowing() override;

    void Update() override;

private:
    void FilmOwnGoal(CameraController& cameraController);
    void FilmScorer();
    void UpdateReactionCamera();
    /// The index of the camera shot that currently films the goal, 0 to 2.
    int CurrentCameraShotIndex() const;
    void LogCameraShot();
    /// Mirrors a position from the corner at x = 100, z = -60 to the corner where the scorer celebrates.
    Vec3 MirrorPosition(Vec3 position) const;

    std::vector<StationaryCamera> stationaryCameras;
    Ref<VirtualCamera> ownGoalCamera, reactionCamera;
    // Camera shots from behind the scorer, from the front, and from two places in the corner.
    Ref<ShotList> goalCameraShots;

    struct ShownGoal {
        double startTime = 0;  // in game time
        bool isOwnGoal = false;
        Ref<SoccerPlayer> scorer = {};  // nullptr until he is filmed
        Vec3 mirrorScale{1};            // x points to the goal that was hit, z away from the scorer's side of the pitch
        int firstCameraId = 0;
        std::vector<int> usedCameraIds = {};
        double lastCutTime = 0;
    };
    std::optional<ShownGoal> shownGoal;

    /// The blend to the reaction camera.
    struct ReactionShot {
        double startTime = 0;  // in game time
        Vec3 position{0};      // the camera's final position
        float rise = 0;        // how far above its final position the camera starts
    };
    std::optional<ReactionShot> reactionShot;
};

}  // namespace Corvane::KeldarFootball
