#pragma once

#include "game/control/keeper/GoalkeeperBase.h"

namespace Corvane::KeldarFootball::Player {

/// A save animation of a legacy goalkeeper. `state` is the name of the animator state for saves to the right. For saves
/// to the left, " L" is appended.
struct LegacySave {
    std::string state;
    int number = 0;                          ///< value of the animator parameter "gkJumpNum"
    float baseDistanceUnit = 0;              ///< sideways reach of the clip; 0 if it is never stretched
    float maxDistance = 0;                   ///< maximum reach, or 0 for no limit
    Ref<Collider> body;                      ///< collider for a save to the right; null for the default one
    NameHash rightState = 0, leftState = 0;  ///< hashes of the two states
    static void Describe(Engine::Type<LegacySave>& type);
};

/// Base class for legacy goalkeepers (versions 1 and 2). They respond to a shot with one of a few save animations,
/// which is stretched along the goal, and often choose a wrong one. They run and kick like current goalkeepers.
class LegacyGoalkeeper : public v3::GoalkeeperBase {
public:
    static void Describe(Engine::Type<LegacyGoalkeeper>& type);

    std::vector<LegacySave> saves;
    Curve hitChanceCurve;  ///< for SaveChance; x is the squared distance of the shot, scaled to 0 (near) to 1 (far)
    Ref<Collider> defaultCollider;

    // ---- Lifecycle ----

    void OnCreate() override;
    void OnStateEnter(Animator& from, const AnimatorState& state) override;
    void OnStateExit(Animator& from, const AnimatorState& state) override;

    /// Returns the current or next save, or nullptr.
    const LegacySave* CurrentSave() const;

    bool CanCatch() const override { return true; }
    void TackleAnim(bool slide, int gkMode) override;
    /// Called by the animation when the goalkeeper tackles an attacker or takes a loose ball in front of him.
    void Zakrok();

protected:
    void UpdateBehaviour() override;
    bool IsPlayingSave() const override { return CurrentSave(); }
    void MoveWithSave(const Animator& from) override;
    void CancelSave() override;

    const LegacySave* FindSave(std::string_view state) const;
    bool IsOnHisLeft(Vec3 point) const;
    /// Returns whether a shot counts as open play. In a match, this is the case if there is no set piece. In a level,
    /// it is the case if the shot is a free kick.
    static bool IsOpenPlay();
    /// Returns whether the player must choose the goalkeeper's dive, because he faces a penalty.
    bool IsWaitingForPlayer() const { return IsFacingPenalty() && IsPlayerControlled(); }
    /// Decides at random whether the goalkeeper misses a shot. Shots from farther away are missed less often.
    bool RollOpenPlayMiss() const;

    /// Delays a save so that the goalkeeper touches the ball at the point closest to `shot.point`. Plays no animation
    /// if `save` is nullptr.
    void PlayTimedSave(const LegacySave* save, bool toLeft, float distance, const ShotPrediction& shot);
    virtual void PlaySave(const LegacySave* save, bool toLeft, float distance);
    void WatchBallPass(bool toLeft);
    /// Starts an animation that blocks the ball at an attacker's feet.
    virtual void BlockBall() = 0;
    bool IsSaving() const { return pendingJump || CurrentSave(); }

    Vec3 stretchAxis = kRight;  // saves are stretched along this axis ...
    float stretchFactor = 1;    // ... by this factor

private:
    const LegacySave* FindSaveByHash(NameHash state) const;
    bool IsShotOver() const;
    void SetSaveCollider(const LegacySave* save, bool toLeft);
    Routine PlayDelayedSave(const LegacySave* save, bool toLeft, float distance, float seconds);
};

/// Returns the chance that a legacy goalkeeper saves a shot from this distance, in percent.
int SaveChance(float distance, const Curve& curve);

}  // namespace Corvane::KeldarFootball::Player
