#pragma once

#include "game/control/keeper/KeeperPost.h"

namespace Corvane::KeldarFootball::Player {

/// A save of an earlier goalkeeper: a state of his machine, written to the right. Its mirrored twin has " L" behind its
/// name.
struct ElderSave {
    std::string state;
    int number = 0;                ///< "gkJumpNum"
    float baseDistanceUnit = 0;    ///< how far aside he reaches if he goes as far as the clip; 0: he never goes further
    float maxDistance = 0;         ///< the furthest that he reaches; 0: any
    Ref<Collider> body;            ///< what the ball meets meanwhile, on his right; none: him as he stands
    NameHash right = 0, left = 0;  ///< of the two states, from his creation on
    static void Describe(Engine::Type<ElderSave>& type);
};

/// What the goalkeepers of the first and the second generation have in common. They run and kick like today's. A shot
/// they answer with a save out of a small table, stretched along the goal, and often with the wrong one.
class ElderKeeper : public v3::KeeperPost {
public:
    static void Describe(Engine::Type<ElderKeeper>& type);

    std::vector<ElderSave> saves;
    Curve hitChanceCurve;  ///< of the squared distance of a shot, from 0 near to 1 far
    Ref<Collider> defaultCollider;

    // ---- Life and frame ----

    void OnCreate() override;
    void OnStateEnter(Animator& from, const AnimatorState& state) override;
    void OnStateExit(Animator& from, const AnimatorState& state) override;

    /// The save that he plays, begins or ends; none if he does nothing of the kind.
    const ElderSave* CurrentSave() const;

    bool CanCatch() const override { return true; }
    void TackleAnim(bool slide, int gkMode) override;
    /// He throws himself at the ball, at an attacker's feet or free.
    void Zakrok();

protected:
    void UpdateBody() override;
    bool IsPlayingSave() const override { return CurrentSave(); }
    void MoveBySave(const Animator& from) override;
    void ForgetShot() override;

    const ElderSave* FindSave(std::string_view state) const;
    bool IsOnHisLeft(Vec3 point) const;
    /// Neither a penalty nor any other pause of a match or level.
    static bool IsOpenPlay();
    /// The human chooses himself where he dives for a penalty.
    bool WaitsForHuman() const { return isPenaltyMode && IsHuman(); }
    /// The further away a shot begins, the likelier he is to save it.
    bool MissesInPlay() const;

    // Nothing comes of a save that he does not know.
    /// Begins so that he touches the ball where it comes nearest to the point of the shot.
    void PlayInTime(const ElderSave* save, bool toLeft, float distance, const ShotPrediction& shot);
    virtual void Play(const ElderSave* save, bool toLeft, float distance);
    void LookBack(bool toLeft);
    /// He throws himself at an attacker's feet.
    virtual void Block() = 0;
    bool IsSaving() const { return pendingJump || CurrentSave(); }

    Vec3 aside = kRight;  // the line along which his save is stretched …
    float stretch = 1;    // … and how many times as far he goes

private:
    const ElderSave* SaveOf(NameHash state) const;
    bool IsShotOver() const;
    void ToggleBody(const ElderSave* save, bool toLeft);
    Routine PlayLater(const ElderSave* save, bool toLeft, float distance, float seconds);
};

/// In percent, for a shot from so far away.
int HitChance(float distance, const Curve& curve);

}  // namespace Corvane::KeldarFootball::Player
