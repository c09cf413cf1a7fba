#pragma once

#include "engine/animation/Animator.h"
#include "game/match/crew/DisplayTimer.h"

namespace Corvane::KeldarFootball {

/// What an official signals: a whistle, a card, his flag to the right, to the left or up, or a place ahead of him.
/// Matches use neither cards nor hints.
enum class RefereeSignalType { Whistle, Card, ThrowInR, ThrowInL, Hint, Offside };

/// An official of a match, who stays near what he watches and signals decisions. Like a footballer, he is moved by the
/// root motion of his clips.
class Referee : public Component, public RootMover {
public:
    static void Describe(Type<Referee>& type);

    /// Puts him where he waits for the match to begin.
    void AwaitMatch(bool opposite);
    /// Makes him walk to his position for the kick-off.
    void Vybeh();
    /// Puts him at his position for a restart, after everybody else.
    virtual void ForceUpdatePosition(GameState state);
    virtual void PlaySignalAnimation(RefereeSignalType type, bool whistleLong = false);
    float Distance() const { return glm::length(Flat(destination - Position())); }

    // ---- Called by his clips ----

    void PlayWhistle();
    void SignalGone();

    void OnStart() override;
    void Update() override;
    void ApplyRootMotion(Animator& from) override;

protected:
    /// Distances: he starts to run beyond `most`, stops within `least`, and sprints beyond `sprint`.
    struct Tether {
        static void Describe(Type<Tether>& type);
        float least = 20, most = 25, sprint = 30;
    };

    virtual std::string_view Title() const = 0;
    virtual std::optional<Vec3> Watched() const = 0;
    /// The point to stay close to.
    virtual Vec3 Beside(Vec3 watched) const { return watched; }
    /// His exact position for a restart. If empty, he stands `tether.least` away from the point of Beside.
    virtual std::optional<Vec3> PlaceFor(GameState state, Vec3 watched) const;
    /// The allowed position that is nearest to `position`.
    virtual Vec3 ClampPosition(Vec3 position) const { return position; }
    /// Decides whether he runs, how fast, and whether backwards.
    virtual void Decide(float distance) { Approach(distance, tether); }
    void Approach(float distance, const Tether& range);

    Vec3 Position() const { return GetObject().Position(); }
    void Stop() { isMoving = isSprinting = isBackingOff = false; }
    void FaceAlong(Vec3 way);

    Tether tether;
    Vec3 destination{0};
    bool isMoving = false, isSprinting = false, isBackingOff = false;
    bool isBeforeMatch = false;

private:
    void Follow();
    void Rest();
    void Accelerate();
    void WriteParameters();
    bool IsSettingOff() const;

    Vec3 waitingPlace{0}, kickoffPlace{0};
    Ref<Animator> animator;
    DisplayTimer signal{"signal"};
    RefereeSignalType sign = RefereeSignalType::Whistle;
    bool isWhistleLong = false;
    float speed = 0, speedVelocity = 0;
    float facing = 0;  ///< target heading in degrees
};

}  // namespace Corvane::KeldarFootball
