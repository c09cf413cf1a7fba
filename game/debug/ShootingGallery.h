#pragma once

#include "game/pitch/MatchRules.h"
#include "game/pitch/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

enum class ShotResult { None, Caught, Punched, Goal, Wide, Post };

/// A shot and what became of it.
struct Shot {
    float distance = 0;    ///< from the goal line
    float power = 0;
    Vec2 crossing{0};      ///< where it would cross the line: z, and height
    bool isOnTarget = false;
    std::string save;      ///< what the keeper did
    ShotResult result = ShotResult::None;
};

/// A footballer shoots at a goal with a keeper, again and again. The rules know shots and nothing else.
class ShootingGallery : public Component, public MatchRules {
public:
    static void Describe(Type<ShootingGallery>& type);

    Event<const Shot&> Ended;

    SoccerPlayer& Shooter() const { return *shooter; }
    SoccerPlayer& Keeper() const { return *keeper; }
    Branka& Goal() const;

    /// Everybody takes his place; the shooter looks at the goal and has the ball.
    void SetUp(Vec3 spot);
    /// At a point of the goal line. More power flies higher.
    void Shoot(float z, float power);
    bool IsShooting() const { return bool(running); }

    // ---- The rules ----

    bool IsPlaying() const override { return true; }
    Team* OtherTeam(const Team* team) const override { return team == home ? away : home; }
    void Goal(Team*, bool) override { isGoal = true; }
    void BehindGoal(Branka*, BallOwner*, bool) override { isWide = true; }

    void OnCreate() override;
    void OnStart() override;

private:
    Routine Watch();
    void Predict();
    ShotResult Result() const;
    bool TouchesFrame() const;
    std::string SaveName() const;

    Ref<SoccerPlayer> shooter, keeper;
    Ref<Team> home, away;
    Shot shot;
    bool isGoal = false, isWide = false;
    Ref<RunningRoutine> running;
};

}  // namespace Corvane::KeldarFootball
