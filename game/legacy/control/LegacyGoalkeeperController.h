#pragma once

#include "game/control/keeper/GoalkeeperBase.h"

namespace Corvane::KeldarFootball::Player {

/// A save animation of a legacy goalkeeper. `state` is the name of the animator state for saves to the right. For saves
/// to the left, " L" is appended.
struct LegacySave {
    std::string state;
    int number = 0;                          ///< value of the animator parameter "gkJumpNum"
    float baseDistanceUnit = 0;              ///< sideways reach of the clip; 0 if it is never scaled
    float maxDistance = 0;                   ///< maximum reach, or 0 for no limit
    Ref<Collider> collider;                  ///< collider for a save to the right; null for the default one
    NameHash rightState = 0, leftState = 0;  ///< hashes of the two states
    static void Describe(Engine::Type<LegacySave>& type);
};

/// Base class for legacy goalkeepers (versions 1 and 2). They respond to a shot with one of a few save animations, and
/// often choose the wrong one. The sideways movement of the animation is scaled so that the goalkeeper reaches the
/// ball.
class LegacyGoalkeeperController : public v3::GoalkeeperBase {
public:
    static void Describe(Engine::Type<LegacyGoalkeeperController>& type);

    std::vector<LegacySave> saves;
    Curve hitChanceCurve;  ///< for SaveChance; x is the squared distance of the shot, scaled to 0 (near) to 1 (far)
    Ref<Collider> defaultCollider;

    // ---- Lifecycle ----

    void OnCreate() override;
    void OnStateEnter(Animator& sourceAnimator, const AnimatorStateSnapshot& state) override;
    void OnStateExit(Animator& sourceAnimator, const AnimatorStateSnapshot& state) override;

    /// The save that is playing or about to play, or nullptr.
    const LegacySave* CurrentSave() const;

    bool CanCatch() const override { return true; }
    void TackleAnim(bool slide, int gkMode) override;
    /// Called by the animation when the goalkeeper tackles an attacker or takes a loose ball in front of him.
    void Zakrok();

protected:
    void UpdateBehaviour() override;
    bool IsPlayingSave() const override { return CurrentSave(); }
    void ApplySaveRootMotion(const Animator& sourceAnimator) override;
    void CancelSave() override;

    const LegacySave* FindSave(std::string_view stateName) const;
    bool IsOnKeepersLeft(Vec3 point) const;
    /// Whether a shot is treated as open play. In matches, this is true except during set pieces. In levels, it is only
    /// true for free kicks.
    static bool IsOpenPlay();
    /// Whether the player must choose the goalkeeper's dive, because he faces a penalty.
    bool IsWaitingForDiveInput() const { return IsFacingPenalty() && IsPlayerControlled(); }
    /// Decides at random whether the goalkeeper makes a mistake. Mistakes are less likely for shots from farther away.
    bool RollForOpenPlayMistake() const;

    /// Plays a save with a delay, so that the goalkeeper touches the ball when it is closest to `shot.point`. Does
    /// nothing if `save` is nullptr.
    void ScheduleSave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance, const ShotPrediction& shot);
    virtual void PlaySave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance);
    void WatchShotGoWide(bool toKeepersLeft);
    /// Starts an animation that blocks the ball at an attacker's feet.
    virtual void BlockBall() = 0;
    bool IsSavePendingOrPlaying() const { return pendingSave || CurrentSave(); }

    Vec3 saveMotionAxis = kRight;  // the movement of a save is scaled along this axis ...
    float saveMotionScale = 1;     // ... by this factor

private:
    const LegacySave* FindSaveByHash(NameHash stateHash) const;
    bool IsShotOver() const;
    void SetSaveCollider(const LegacySave* save, bool toKeepersLeft);
    Routine PlayDelayedSave(const LegacySave* save, bool toKeepersLeft, float sidewaysDistance, float seconds);
};

/// The chance that a legacy goalkeeper saves a shot from this distance, in percent. `curve` maps the distance to the
/// chance, both normalized to 0 to 1.
int SaveChance(float distance, const Curve& curve);

}  // namespace Corvane::KeldarFootball::Player
