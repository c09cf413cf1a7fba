#pragma once

#include "game/pitch/footballer/SoccerPlayer.h"

namespace Corvane::KeldarFootball {

class Branka;

/// What all goalkeepers have in common, however they move: the spot that they guard, the ball that they follow when it
/// comes near, and how long the human may hold it.
class KeeperPost {
public:
    void Join(SoccerPlayer& player) { keeper = &player; }

    // ---- His home: where he stands until it is set ----

    Vec3 Position() const { return position.value_or(keeper->Position()); }
    Quat Rotation() const { return rotation.value_or(keeper->GetObject().Rotation()); }
    /// Here, unless he has a home that he keeps.
    void SetPosition(bool force);
    void SetRotation(bool force);
    /// False when he is there.
    bool SendHome();
    /// A step along his line, with his eyes on a point or else on the ball. In a penalty he only goes sideways.
    void Step(Vec3 way, bool isPenalty, std::optional<Vec3> seen) const;

    // ---- What he sees ----

    Branka* Goal() const;
    bool IsTeamMate(const BallOwner* other) const;
    bool IsBallInArea() const;
    /// Near enough to his home to be his business.
    bool IsInRange(Vec3 point) const;

    // ---- The ball that he follows ----

    bool isOut = false;     ///< of the game
    bool hasFocus = false;  ///< he follows it
    /// Play goes on, and he has not got the ball.
    bool MayFollowBall() const;
    /// Begins, if it is his business; false when nothing changes.
    bool Follow();
    bool LeaveAlone();
    /// He should leave it alone now.
    bool LosesFocus() const;

    // ---- The ball in the human's hands ----

    /// He has it in his hands now, for so many seconds, or at his feet.
    void Hold(bool inHands, float seconds);
    void LetGo();
    /// Kicks it away when his time is up. It runs while he could do something else.
    void CountDown(bool isFree);

private:
    void ForceBrankarHandShoot();

    Ref<SoccerPlayer> keeper;
    std::optional<Vec3> position;
    std::optional<Quat> rotation;
    bool isHolding = false;
    float timeLeft = 0;
};

}  // namespace Corvane::KeldarFootball
