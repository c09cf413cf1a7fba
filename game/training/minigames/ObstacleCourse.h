#pragma once

#include "game/foundation/basics/Core.h"
#include "game/pitch/footballer/SoccerPlayer.h"
#include "game/training/minigames/MiniGame.h"
#include "game/training/minigames/Obstacle.h"

namespace Corvane::KeldarFootball {

/// How one course differs from the others.
struct CourseRules {
    Vec2 bubble{0};
    float pace = 0.85f;
    bool hasBall = false;  ///< he dribbles, and must not lose it
    int stock = 0;         ///< points that he begins with
    int camera = Core::CameraModeHigherNoTiltWithOffset;
    float sway = 0;  ///< so far the eye goes along when he runs to the farther side
};

/// A run over pieces of a course to a finish. What he had better leave alone costs time or points, what he must not
/// touch, the try.
class ObstacleCourse : public MiniGame {
public:
    explicit ObstacleCourse(const CourseRules& rules) : rules(rules) {}
    static void Describe(Type<ObstacleCourse>& type);

    void Init(const PratciseDefinition& level) override;
    void Restart(bool first) override;
    void CheckFlags(bool goal, bool behindGoal, bool aut) override;
    void UpdateProgress(PratciseCheckpoint& zone, Object& who) override;
    void Update() override;

protected:
    static constexpr int kFinish = 2;

    SoccerPlayer& Runner() const { return *players[0]; }
    const std::vector<Ref<Obstacle>>& Pieces() const { return obstacles; }
    static Obstacle& PieceOf(const PratciseCheckpoint& zone) { return *zone.GetObject().GetInParents<Obstacle>(); }
    /// The special button does nothing else, whoever has the ball.
    void LabelSprint() const;
    /// Somebody has run into it: it is used up, and looks like that.
    static void Touch(PratciseCheckpoint& zone);
    /// Costs him something, or the try.
    void Punish(Vec3 at);
    /// A frame of a try, as long as nothing ends it.
    virtual void Step() { RunClock(); }
    void Stop(bool isSuccess) override;

private:
    void Take(PratciseCheckpoint& zone);
    void FollowRunner();

    const CourseRules rules;
    Ref<Object> start, cameraTarget;
    Ref<PratciseCheckpoint> finish;
    std::vector<Ref<Obstacle>> obstacles;
    float eyeLine = 0;  // z
    int mostPoints = 0, pointsLost = 0;
};

}  // namespace Corvane::KeldarFootball
